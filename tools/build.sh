# Shared by ./run and ./test: installs what is missing and builds. Sourced, with $root set.

packages=(g++ cmake ninja-build ccache mold libgtest-dev libbenchmark-dev)

install_missing_packages() {
  command -v dpkg-query >/dev/null || return 0  # not Debian: CMake will say what it can't find
  local missing=() package as_root=()
  for package in "${packages[@]}"; do
    [[ $(dpkg-query -W -f='${Status}' "$package" 2>/dev/null) == *"ok installed" ]] || missing+=("$package")
  done
  ((${#missing[@]})) || return 0
  ((EUID == 0)) || as_root=(sudo -n)
  echo "Installing ${missing[*]} ..." >&2
  if ! { "${as_root[@]}" apt-get update -qq &&
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${missing[@]}"; } >/dev/null; then
    echo "These packages are missing and could not be installed. Run: sudo apt-get install ${missing[*]}" >&2
    exit 1
  fi
}

# build FOLDER TESTS TARGET: quiet unless it fails.
build() {
  local folder=$root/build/$1 log=$root/build/$1.log
  install_missing_packages
  mkdir -p "$folder"
  [[ -f $folder/build.ninja ]] || echo "Building; the first time takes a few minutes ..." >&2
  if ! { { [[ -f $folder/build.ninja ]] || cmake -S "$root" -B "$folder" -G Ninja -DQOR_TESTS="$2"; } &&
    cmake --build "$folder" --target "$3" -- -l $((2 * $(nproc))); } >"$log" 2>&1; then
    grep -v '^\[[0-9]*/[0-9]*\]\|^env CCACHE\|^: && ' "$log" >&2
    exit 1
  fi
}

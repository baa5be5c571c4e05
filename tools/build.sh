# Shared by ./run and ./test: installs what is missing and builds. Sourced, with $root set to the real path of the checkout.

is_missing() { [[ $(dpkg-query -W -f='${Status}' "$1" 2>/dev/null) != *"ok installed" ]]; }

# install NEEDED...: and, for a first build, what merely helps; nobody is stopped or asked for a password for that.
install() (
  command -v dpkg-query >/dev/null || exit 0  # not Debian: CMake will say what it can't find
  exec 8</var/lib/dpkg
  flock 8  # another first build may be installing the same
  needed=() helpful=() as_root=(sudo -n)
  for package; do ! is_missing "$package" || needed+=("$package"); done
  if [[ ! -d $root/build ]]; then
    for package in ccache mold libbenchmark-dev; do ! is_missing "$package" || helpful+=("$package"); done
  fi
  ((${#needed[@]} + ${#helpful[@]})) || exit 0
  if ((EUID == 0)); then as_root=(env); elif ((${#needed[@]})) && [[ -t 0 && -t 2 ]]; then
    as_root=(sudo -p "Password to install ${needed[*]}: ")
  fi
  if "${as_root[@]}" true 2>/dev/null; then
    echo "Installing ${needed[*]} ${helpful[*]} ..." >&2
    "${as_root[@]}" apt-get update -qq >/dev/null || true
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq "${needed[@]}" "${helpful[@]}" >/dev/null &&
      exit 0
  fi
  ((${#needed[@]})) || exit 0
  echo "These packages are missing. Run as root: apt-get update && apt-get install ${needed[*]}" >&2
  exit 1
)

# On a terminal the latest step stands in one line.
show_progress() {
  local step
  [[ -t 2 ]] || exec cat >/dev/null
  while IFS= read -r step; do [[ $step != \[* ]] || printf '\r\e[K%s' "${step:0:${COLUMNS:-80}}" >&2; done
  printf '\r\e[K' >&2
}

# build FOLDER TESTS TARGET: quiet unless it fails.
build() (
  folder=$root/build/$1 log=$root/build/$1.log
  [[ -w ${HOME:-} ]] || export HOME=$root/build  # a bare user id of a container has none, and ccache insists
  mkdir -p "$folder"
  if [[ $(find "$root/build" ! -user "$EUID" ! -writable -print -quit 2>/dev/null) ]]; then
    echo "Another user has built here. Delete what he made: sudo rm -r '$root/build'" >&2
    exit 1
  fi
  exec 9>"$folder.lock"
  flock 9
  : >"$log"

  # A build folder knows the paths of the checkout that it was made for. In a copied or moved one it begins anew.
  made_for=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null) || true
  [[ -z $made_for || $made_for == "$root" ]] || rm -rf "$folder"
  [[ -f $folder/build.ninja ]] || echo "Building; the first time takes a minute or more ..." >&2

  if ! { { [[ -f $folder/build.ninja ]] || cmake -S "$root" -B "$folder" -G Ninja -DQOR_TESTS="$2"; } &&
    cmake --build "$folder" --target "$3"; } 2>&1 9>&- | tee "$log" | show_progress; then
    grep -v '^-- \|^\[[0-9]*/[0-9]*\]\|^env CCACHE\|^: && ' "$log" >&2
    exit 1
  fi
)

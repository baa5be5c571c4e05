#pragma once

// What a TTRS is to the one that it links to: it stands in for that, or is tied to it as constructed geometry.
enum QORTTRSLinkState { QORLinkNone = -1, QORLinkStandsIn = 0, QORLinkTied = 1 };

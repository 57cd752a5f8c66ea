# How those who build side by side take turns. A lock is held until its holder ends, and names him meanwhile: nobody waits
# for one who was stopped.
# take FILE SECONDS: whether that became ours within the time
take() {
  local lock
  exec {lock}<>"$1"
  flock -w "$2" "$lock" && echo $$ >"$1" && return
  exec {lock}>&-
  # He keeps the lock of a file that is gone, and others share a new one.
  grep -qs '^State:.T' "/proc/$(<"$1")/status" && rm -f "$1" && take "$1" 0
}

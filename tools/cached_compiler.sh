#!/bin/sh
# Runs a compiler through ccache, so that all clones share what one of them has compiled.
export CCACHE_BASEDIR="${0%/tools/*}" CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
# While a new precompiled header is made, ccache must not find the old one: it would take it for the new one. Nor may it
# take one whose headers differ in a comment only: the compiler knows them by their whole text, and reads them again.
for argument; do
    case $argument in *.gch) rm -f "$argument"; export CCACHE_DEPEND=1 ;; esac
done
exec ccache "$@"

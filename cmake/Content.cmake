# Packs content/ beside the programs. What the build generates for it is in made/, with the same layout.
set(made ${CMAKE_BINARY_DIR}/made)
set(packs ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/content)
file(MAKE_DIRECTORY ${made})

set(sounds ${made}/Builtin/Templates/Audio/AudioController.csv)
file(GLOB_RECURSE voices CONFIGURE_DEPENDS content/Builtin/Voices/[^.]*.ogg)
add_custom_command(
  OUTPUT ${sounds}
  COMMAND bingo-sounds ${CMAKE_SOURCE_DIR}/content ${made}/Builtin
  DEPENDS bingo-sounds content/sounds/sounds.csv ${voices}
  COMMENT "Playing the scores of content/sounds" VERBATIM)

file(GLOB_RECURSE content CONFIGURE_DEPENDS content/[^.]*)
file(CONFIGURE OUTPUT content.txt CONTENT "${content}")  # changes when a file is renamed or deleted
add_custom_command(
  OUTPUT ${packs}/bundles/manifest.bundle
  COMMAND bingo-pack ${packs} ${CMAKE_SOURCE_DIR}/content ${made}
  COMMAND ${CMAKE_COMMAND} -E rm -rf ${packs}/services ${packs}/tuning ${packs}/events ${packs}/pages ${packs}/pictures
  COMMAND cp -r services tuning events pages ${packs}  # CMake's own command stops at the links that Emacs leaves
  COMMAND bingo-faces ${CMAKE_SOURCE_DIR}/content/network/pictures.csv ${packs}/pictures
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}/content
  DEPENDS bingo-pack bingo-faces content.txt ${content} ${sounds}
  COMMENT "Packing content" VERBATIM)
add_custom_target(content ALL DEPENDS ${packs}/bundles/manifest.bundle)

# Behaviour trees have a pack of their own: compiling them takes all nodes, so the whole game is built first.
file(GLOB trees CONFIGURE_DEPENDS content/behaviour/[^.]*.json)
add_custom_command(
  OUTPUT ${packs}/behaviour.zip
  COMMAND ${CMAKE_COMMAND} -E rm -rf Behaviour
  COMMAND bingo-trees compile Behaviour ${trees}
  COMMAND ${CMAKE_COMMAND} -E tar cf ${packs}/behaviour.zip --format=zip Behaviour
  DEPENDS bingo-trees content.txt ${trees} content
  COMMENT "Compiling the trees of content/behaviour" VERBATIM)
add_custom_target(trees ALL DEPENDS ${packs}/behaviour.zip)

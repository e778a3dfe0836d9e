# Creates the sample archives in PACKAGE/downloads from DATA/downloads and the generated sheets. WORK is a temporary folder.
set(VERSION 1.0.2)
set(SOURCES ${DATA}/downloads)
set(OUT ${PACKAGE}/downloads)

function(pack name folder)
  file(GLOB entries RELATIVE ${folder} ${folder}/*)
  execute_process(COMMAND ${CMAKE_COMMAND} -E tar cf ${OUT}/${name} --format=zip ${entries}
    WORKING_DIRECTORY ${folder} COMMAND_ERROR_IS_FATAL ANY)
endfunction()

# Copies a generated sheet to the names under which the game searches for it.
function(add_sheet painted plist texture)
  file(READ ${OUT}/${painted}.plist list)
  get_filename_component(name ${texture} NAME)
  get_filename_component(ending ${texture} EXT)
  string(REPLACE "<string>${painted}${ending}</string>" "<string>${name}</string>" list "${list}")
  file(WRITE ${plist} "${list}")
  file(COPY_FILE ${OUT}/${painted}${ending} ${texture})
endfunction()

file(REMOVE_RECURSE ${WORK})

file(READ ${DATA}/xmlData/goods.xml goods)
file(READ ${SOURCES}/config/goods_rows.xml rows)
string(REPLACE "</Group>" "${rows}</Group>" goods "${goods}")
foreach(language en de)
  file(READ ${DATA}/local/text_${language}.ini texts)
  file(READ ${SOURCES}/config/text_${language}.ini added)
  file(WRITE ${WORK}/${language}/text_${language}.ini "${texts}${added}")
  file(WRITE ${WORK}/${language}/goods.xml "${goods}")
  file(COPY ${DATA}/local/mask_word.ini DESTINATION ${WORK}/${language})
  pack(config_${VERSION}_${language}.zip ${WORK}/${language})
endforeach()

set(folder ${WORK}/goods/dresource)
add_sheet(goods ${folder}/goods.plist ${folder}/_alpha_goods.pkm)
file(COPY_FILE ${OUT}/goods_alpha.pkm ${folder}/_alpha_goods_alpha.pkm)
pack(dr_goods${VERSION}_android.zip ${WORK}/goods)

set(folder ${WORK}/monster/dresource)
add_sheet(monster ${folder}/World_3.plist ${folder}/_alpha_World_3.pkm)
file(COPY_FILE ${OUT}/monster_alpha.pkm ${folder}/_alpha_World_3_alpha.pkm)
file(COPY ${DATA}/World/World_3.atlas ${DATA}/Skeleton/World/rm.json DESTINATION ${folder})
pack(dr_monster${VERSION}_android.zip ${WORK}/monster)

file(COPY ${SOURCES}/lua DESTINATION ${WORK}/scripts)
set(folder ${WORK}/scripts/lua/resources)
foreach(sheet activity_57900 harvest harvestadv harvesticon)
  add_sheet(harvest ${folder}/${sheet}.plist ${folder}/${sheet}.pvr.ccz)
endforeach()
pack(lua_${VERSION}.zip ${WORK}/scripts)

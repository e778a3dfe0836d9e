/*
 * Wraps the rows in a group named after the table, writes them as XML and has the game's parser
 * load that file.
 */
#include "tests/support/Tables.h"

#include <gtest/gtest.h>

#include "Classes/model/CCRapidXMLParser.h"
#include "engine/device/Files.h"

void useTable(const std::string& name, const std::string& rows) {
    engine::Files* files = engine::Files::shared();
    files->createDirectory(files->getWritablePath());
    const std::string path = files->getWritablePath() + name + ".xml";
    // The rows are inserted unescaped, so they must already be valid XML.
    ASSERT_TRUE(files->write(path, "<Group name=\"" + name + "\">" + rows + "</Group>"));
    ASSERT_TRUE(game::CCRapidXMLParser::getInstance()->initWithFile(path));
}

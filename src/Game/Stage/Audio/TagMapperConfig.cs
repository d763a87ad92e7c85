/*
 * Holds the path from which ConstDataManager loads the TagMapper, and the inclusive character
 * range that TagMapper accepts as sound tags.
 */
namespace Veyra.Stage.Audio;

public static class TagMapperConfig
{
    public const char AudioTagCharStarter = '\u0080', AudioTagCharEnder = '\u00E4';

    public static string tagMapDataPath = "Config/TagMapData.asset";

    public static string GetTagMapDataPath() => tagMapDataPath;

    public static bool IsAudioTag(char tag) => tag is >= AudioTagCharStarter and <= AudioTagCharEnder;
}

using Engine.Assets;

namespace Veyra.Stage.Audio;

/// The tags of things, several in one text, a character each. This is the code book for how they sound.
public sealed class TagMapper : DataAsset
{
    /// What is neither told nor known.
    const int Default = 1;

    readonly Dictionary<char, int> tagMap = [];
    readonly Dictionary<int, char> tagMapReverse = [];

    public string encodedTag = "";

    /// The value of the character at the same place.
    public List<int> tagInfo = [];

    public enum TagType { Audio }

    public void InitData()
    {
        tagMap.Clear();
        tagMapReverse.Clear();
        for (var i = 0; i < encodedTag.Length; i++)
        {
            tagMap.Add(encodedTag[i], tagInfo[i]);
            tagMapReverse[tagInfo[i]] = encodedTag[i];
        }
    }

    /// The first of its characters that is about sound and known.
    public int GetAudioTag(string encodedString)
    {
        foreach (var tag in encodedString)
            if (TagMapperConfig.IsAudioTag(tag) && tagMap.TryGetValue(tag, out var value))
                return value == 0 ? Default : value;
        return Default;
    }
}

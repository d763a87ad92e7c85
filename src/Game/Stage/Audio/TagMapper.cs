using Engine.Assets;

namespace Veyra.Stage.Audio;

/// <summary>Maps the tags of objects to sound materials. Each character of a tag text is a separate tag.</summary>
public sealed class TagMapper : DataAsset
{
    /// <summary>Material of objects without a known tag.</summary>
    const int Default = 1;

    readonly Dictionary<char, int> tagMap = [];
    readonly Dictionary<int, char> tagMapReverse = [];

    public string encodedTag = "";

    /// <summary>Values of the tags, in the order of the characters in <see cref="encodedTag"/>.</summary>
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

    /// <summary>Returns the value of the first known sound tag in the text.</summary>
    public int GetAudioTag(string encodedString)
    {
        foreach (var tag in encodedString)
            if (TagMapperConfig.IsAudioTag(tag) && tagMap.TryGetValue(tag, out var value))
                return value == 0 ? Default : value;
        return Default;
    }
}

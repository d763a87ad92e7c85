using Veyra.Config;
using Gender = Veyra.Config.ConfigEnum.Gender;
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Stage.Avatar;

/// <summary>Generates random appearances, voices and names.</summary>
public sealed partial class BodyPartsMap
{
    const int MaxRandomTimes = 50;
    const int MinNameLength = 5, MaxNameLength = 16;
    const int HighestVoice = 100;

    public VoiceAge VoiceAge { get; private set; }

    public int VoiceTone { get; private set; } = 1;

    public string Name { get; private set; } = "";

    public static bool IsNameValid(string name) => name.Length is >= MinNameLength and <= MaxNameLength;

    public void SetVoiceAge(VoiceAge age) => VoiceAge = age;

    public void SetVoiceTone(int tone) => VoiceTone = tone;

    public void SetName(string name) => Name = name;

    public string SetRandomName() => Name = GetRandomName();

    public void RandomlyChangeVoice()
    {
        VoiceAge = (VoiceAge)Rand.EvaluateInt(3);
        VoiceTone = Rand.RangeInt(0, HighestVoice + 1);
    }

    /// <summary>
    /// Gives the character a random appearance and voice. All parts are selected before any is loaded, so that the result doesn't depend on
    /// loading times.
    /// </summary>
    public async Task RandomChangeCommonAppearance()
    {
        RandomlyChangeVoice();
        var chosen = (ConfigLoader.RandomPart?.roleCreateRandomParts ?? []).Select(RandomPart).ToArray();
        foreach (var part in chosen.Where(static part => part > 0))
            await ChangePart(part);
    }

    /// <summary>Replaces a part by a random one. Has no effect if there are none to choose from.</summary>
    public Task RandomChangePart(PartType type) => RandomPart(type) is > 0 and var part ? ChangePart(part) : Task.CompletedTask;

    int RandomPart(PartType type)
    {
        var available = (Gender == Gender.Male ? BodyParts.AvailablePartDict : BodyParts.AvailableFemalePartDict).GetValueOrDefault(type);
        var chosenOnly = ConfigLoader.RandomPart?.chosenOnly ?? [];
        var drawn = (available ?? []).Where(part => !chosenOnly.Contains(part.id)).ToArray();
        return drawn.Length > 0 ? drawn[Rand.EvaluateInt(drawn.Length)].id : 0;
    }

    /// <summary>Returns a random name of a valid length. If the tables don't yield one, the last result is shortened or padded.</summary>
    public static string GetRandomName()
    {
        var name = "";
        for (var i = 0; i < MaxRandomTimes && !IsNameValid(name); i++)
            name = GetRandomNameFromConfig();
        return name.Length > MaxNameLength ? name[..MaxNameLength] : name.PadRight(MinNameLength, '0');
    }

    public static string GetRandomNameFromConfig()
    {
        var names = BodyParts.NameDatabase;
        return names.Count == 0 ? "" : names[Rand.EvaluateInt(names.Count)].First + names[Rand.EvaluateInt(names.Count)].Middle
            + names[Rand.EvaluateInt(names.Count)].Last;
    }
}

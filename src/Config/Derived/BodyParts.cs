/*
 * Sorts the avatar tables into look-ups by part type and collects the player names. InitPartCfg
 * fills all the collections, which are empty before it runs; ConfigBuilder.BuildConfig calls it as
 * its last step.
 */
using PartType = Veyra.Config.ConfigEnum.AvatarPartType;

namespace Veyra.Config;

/// <summary>Body parts and clothes that avatars can wear, and the names that they can get.</summary>
public static class BodyParts
{
    public static Dictionary<PartType, AvatarPartCfg> PartTypeCfg { get; } = [];

    /// <summary>
    /// Parts for gender 0 or 1; those for 0 or 2 are in AvailableFemalePartDict.
    /// </summary>
    public static Dictionary<PartType, List<AvatarPart>> AvailablePartDict { get; } = [];

    public static Dictionary<PartType, List<AvatarPart>> AvailableFemalePartDict { get; } = [];

    public static List<(string First, string Middle, string Last)> NameDatabase { get; } = [];

    /// <summary>For each part type, the colour types that change its colour.</summary>
    public static Dictionary<PartType, List<PartType>> EffectedDict { get; } = [];

    public static void InitPartCfg()
    {
        // Both collections are only added to below, so without clearing them a second call would
        // double their entries.
        EffectedDict.Clear();
        NameDatabase.Clear();
        foreach (var (id, row) in ConfigLoader.AvatarPartCfgMap)
        {
            var type = (PartType)id;
            PartTypeCfg[type] = row;
            if (row.replaceType != ConfigEnum.AvatarPartReplaceType.ColorChange)
                continue;
            // Turns the relation round: if the ColorChange row 7 lists 2 and 3 in colorEffect, 7
            // is added under both 2 and 3. A type that no row recolours gets no key.
            foreach (var recoloured in row.colorEffect)
            {
                if (!EffectedDict.TryGetValue(recoloured, out var effects))
                    EffectedDict[recoloured] = effects = [];
                effects.Add(type);
            }
        }
        // Must run before the parts are sorted in. It gives both dictionaries a list for each enum
        // value, so a type found in one can be indexed in the other, and a part with an undefined
        // type is skipped.
        foreach (var type in Enum.GetValues<PartType>())
        {
            AvailablePartDict[type] = [];
            AvailableFemalePartDict[type] = [];
        }
        foreach (var part in ConfigLoader.AvatarPartMap.Values)
        {
            if (!part.playerReplaceable || !AvailablePartDict.TryGetValue(part.partType, out var male))
                continue;
            // Gender 0 goes into both lists, 1 only into this one and 2 only into the female one;
            // another value goes into neither.
            if (part.gender is 0 or 1)
                male.Add(part);
            if (part.gender is 0 or 2)
                AvailableFemalePartDict[part.partType].Add(part);
        }
        foreach (var name in ConfigLoader.PlayerNameMap.Values)
            NameDatabase.Add((name.firstname, name.middlename, name.lastname));
    }
}

using System.Globalization;

namespace Veyra.Base.Authored;

public partial class SOCfgFlagAssets
{
    /// <summary>Returns whether a flag has more than one asset. The game would use only the first.</summary>
    public bool HasDuplicateFlags() => !ValidateUniqueFlags(AllAssetData);

    /// <summary>Returns whether each flag of a table has only one asset.</summary>
    public static bool ValidateUniqueFlags(FlagAssetInfo[]? value) => !Repeated(value).Any();

    /// <summary>
    /// Returns a line for each flag that has more than one asset, with the positions of its entries. They are counted from 0, without
    /// entries that have no flag. Returns an empty text if all flags are unique.
    /// </summary>
    public string GetDuplicateFlagsMessage() => string.Join('\n', Repeated(AllAssetData).Select(static entries =>
        string.Create(CultureInfo.InvariantCulture, $"Flag ID: {entries.Key}，出现在: ")
        + string.Join(", ", entries.Select(static place => string.Create(CultureInfo.InvariantCulture, $"第{place}项")))));

    /// <summary>Returns the positions of the entries of each repeated flag.</summary>
    static IEnumerable<IGrouping<int, int>> Repeated(FlagAssetInfo[]? entries) =>
        (entries ?? []).Where(static entry => entry != null && entry.flag.id != 0)
            .Select(static (entry, place) => (entry.flag.id, place)).GroupBy(static entry => entry.id, static entry => entry.place)
            .Where(static places => places.Count() > 1);
}

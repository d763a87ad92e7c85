using System.Globalization;

namespace Veyra.Base.Authored;

public partial class SOCfgFlagAssets
{
    /// <summary>Returns whether a flag has more than one asset. The game would use only the first.</summary>
    public bool HasDuplicateFlags() => Repeated.Any();

    /// <summary>
    /// Returns a line for each flag that has more than one asset, with the positions of its entries. They are counted from 0, without
    /// entries that have no flag. Returns an empty text if all flags are unique.
    /// </summary>
    public string GetDuplicateFlagsMessage() => string.Join('\n', Repeated.Select(static entries =>
        string.Create(CultureInfo.InvariantCulture, $"Flag ID: {entries.Key}，出现在: ")
        + string.Join(", ", entries.Select(static place => string.Create(CultureInfo.InvariantCulture, $"第{place}项")))));

    /// <summary>Positions of the entries of each repeated flag.</summary>
    IEnumerable<IGrouping<int, int>> Repeated =>
        (AllAssetData ?? []).Where(static entry => entry != null && entry.flag.id != 0)
            .Select(static (entry, place) => (entry.flag.id, place)).GroupBy(static entry => entry.id, static entry => entry.place)
            .Where(static entries => entries.Count() > 1);
}

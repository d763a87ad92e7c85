/*
 * Keeps round-trip results and renders them as CSV; an empty list yields only the header.
 */
namespace Veyra.Base.Network;

public sealed class HeartBeatStatistics
{
    public readonly List<HeartBeatResult> HeartBeatResults = [];

    public string ToCSV() =>
        "index,GetResRTT\n" + string.Concat(HeartBeatResults.Select(static result => $"{result.index},{result.GetResRTT}\n"));
}

namespace Veyra.Play.Tips;

/// <summary>A tip with the results of a mission, one per line.</summary>
public sealed class SettlementTipInfo : CommonTipBase
{
    public string? title, content;
}

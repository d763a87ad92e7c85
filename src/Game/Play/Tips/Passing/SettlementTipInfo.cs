namespace Veyra.Play.Tips;

/// What something was worth, line by line.
public sealed class SettlementTipInfo : CommonTipBase
{
    public string? title, content;
}

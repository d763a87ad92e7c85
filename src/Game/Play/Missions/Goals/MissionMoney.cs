namespace Veyra.Play.Missions;

static class MissionMoney
{
    /// <summary>Formats an amount that is given in hundredths of a yuan.</summary>
    internal static string Format(int hundredths) => $"¥{MuiUtil.GetMoneyIntString(hundredths / 100)}";

    /// <summary>Formats the pay for a job, which is given in hundredths of a yuan. A plus sign distinguishes it from a price.</summary>
    internal static string Promise(int hundredths) => $"+{Format(hundredths)}";
}

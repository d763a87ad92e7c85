namespace Veyra.Play.Missions;

static class MissionMoney
{
    /// From hundredths, as it stands in the wallet.
    internal static string Format(int hundredths) => $"¥{MuiUtil.GetMoneyIntString(hundredths / 100)}";

    /// <summary>What a job pays, on the button that begins it and wherever it is offered. The sign tells it from a price.</summary>
    internal static string Promise(int hundredths) => $"+{Format(hundredths)}";
}

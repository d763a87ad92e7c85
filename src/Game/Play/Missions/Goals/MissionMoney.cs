namespace Veyra.Play.Missions;

static class MissionMoney
{
    /// From hundredths, as it stands in the wallet.
    internal static string Format(int hundredths) => $"¥{MuiUtil.GetMoneyIntString(hundredths / 100)}";
}

using Veyra.Config;

namespace Veyra.Play.Shops;

/// <summary>What happens before each payment: the check of the player's money, and the question before a large one.</summary>
static class Payment
{
    /// <summary>
    /// Price in hundredths of a yuan from which the player is asked. Vehicles, homes and firearms cost more, everyday goods less.
    /// </summary>
    internal const long Large = 500_00;

    /// <summary>Returns whether the player has enough money. If not, a message says so.</summary>
    internal static bool IsCovered(long price, ConfigEnum.MoneyType currency = ConfigEnum.MoneyType.Cash)
    {
        if (price <= MoneyManager.GetMoney(currency))
            return true;
        MuiUtil.Refuse(currency == ConfigEnum.MoneyType.Diamond ? "#钻石余额不足，无法购买" : "#银行账户余额不足，无法购买");
        return false;
    }

    /// <summary>
    /// Returns whether the player can pay this price and, if it is large, agrees to. The question disappears with the screen that asks it.
    /// </summary>
    internal static async Task<bool> Agree(UIPanel screen, string thing, long price) => IsCovered(price)
        && (price < Large || await Ask(screen, Phrase.Of("您是否确定要花¥{0}购买{1}？", Prices.Show(price), Phrase.Of(thing))));

    /// <summary>Returns the answer to a question, or false if its screen was closed before.</summary>
    internal static async Task<bool> Ask(UIPanel screen, string text)
    {
        bool? answer = null;
        var question = new PopupInfoConfirm(text, () => answer = true, () => answer = false, confirmText: "#购买");
        PopupManager.Show(question);
        while (answer == null && screen.isOpen)
            await Frame.Next();
        PopupManager.Withdraw(question);
        return answer == true && screen.isOpen;
    }
}

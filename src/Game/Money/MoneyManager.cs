using Veyra.Framework.Core;
using Veyra.Framework.Manager;
using Veyra.NetModule;
using static Veyra.Gameplay.Config.ConfigEnum;

namespace Veyra.Gameplay.Modules.UI;

/// What is in the player's wallet. Amounts are hundredths.
public sealed class MoneyManager : BaseManager<MoneyManager>
{
    readonly Dictionary<MoneyType, long> _money = [];

    /// Cash before the last message.
    public static long LastMoney { get; private set; }

    public static long ChangedMoney { get; private set; }

    public static long GetMoney(MoneyType moneyType) => p_instance?._money.GetValueOrDefault(moneyType) ?? 0;

    public static long GetMoneyInt() => GetMoney(MoneyType.Cash) / 100;

    public static long GetMoneyDecimal() => GetMoney(MoneyType.Cash) % 100;

    /// The first message tells what there is; only later ones are gains and losses.
    public static void UpdateFromNetData(WalletProto? wallet)
    {
        if (wallet == null)
            return;
        var money = p_instance!._money;
        var isFirst = money.Count == 0;
        LastMoney = GetMoney(MoneyType.Cash);
        foreach (var amount in wallet.MoneyList)
            money[(MoneyType)amount.MoneyType] = amount.Quantity;
        ChangedMoney = GetMoney(MoneyType.Cash) - LastMoney;
        if (!isFirst && ChangedMoney / 100 != 0)
            EventManager.SendEvent(EventId.UpdateCurrencyAmountWithChange, (int)(ChangedMoney / 100));
        EventManager.SendEvent(EventId.UpdateCurrencyAmount);
    }

    /// Another account may follow.
    public static void Clear()
    {
        p_instance?._money.Clear();
        (LastMoney, ChangedMoney) = (0, 0);
    }
}

using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Inventory;

/// <summary>The player's money, in hundredths of a yuan.</summary>
public sealed class MoneyManager : BaseManager<MoneyManager>
{
    readonly Dictionary<MoneyType, long> money = [];

    /// <summary>Cash before the server's last message, in hundredths of a yuan.</summary>
    public static long LastMoney { get; private set; }

    public static long ChangedMoney { get; private set; }

    public static long GetMoney(MoneyType moneyType) => p_instance?.money.GetValueOrDefault(moneyType) ?? 0;

    public static long GetMoneyInt() => GetMoney(MoneyType.Cash) / 100;

    public static long GetMoneyDecimal() => GetMoney(MoneyType.Cash) % 100;

    protected override Task OnInit()
    {
        Listen(PlaceEvents.EnterScene, static scene =>
        {
            if (!UIManager.TryGetPanel<TokenPanel>(PanelEnum.Token, out _))
                UIManager.Open<TokenPanel>().Forget();
        });
        return Task.CompletedTask;
    }

    /// <summary>
    /// Takes over the amounts in the server's message. The first message only sets them; later ones count as gains and losses.
    /// </summary>
    public static void UpdateFromNetData(WalletProto? wallet)
    {
        if (wallet == null)
            return;
        var money = p_instance!.money;
        var isFirst = money.Count == 0;
        LastMoney = GetMoney(MoneyType.Cash);
        foreach (var amount in wallet.MoneyList)
            money[(MoneyType)amount.MoneyType] = amount.Quantity;
        ChangedMoney = GetMoney(MoneyType.Cash) - LastMoney;
        if (!isFirst && ChangedMoney != 0)
            Trace.PostEvent(ChangedMoney > 0 ? "AddMoney" : "RemoveMoney", $"{DayTimeManager.GetServerTimeSeconds()}",
                new Dictionary<string, string> { ["changeNumber"] = $"{ChangedMoney}" });
        if (!isFirst && ChangedMoney / 100 != 0)
            EventManager.SendEvent(InventoryEvents.UpdateCurrencyAmountWithChange, (int)(ChangedMoney / 100));
        EventManager.SendEvent(InventoryEvents.UpdateCurrencyAmount);
        // Don't show the counter of changes while a panel shows the player's cash anyway.
        if (!isFirst && ChangedMoney != 0 && UIManager.TryGetPanel<TokenPanel>(PanelEnum.Token, out var counter)
            && !UIManager.TryGetPanel<CashPanel>(PanelEnum.Cash, out _))
            counter!.StartChanged(LastMoney, LastMoney + ChangedMoney);
    }

    /// <summary>Forgets all amounts when the player leaves, since another account may log in.</summary>
    public static void Clear()
    {
        p_instance?.money.Clear();
        LastMoney = 0;
        ChangedMoney = 0;
    }
}

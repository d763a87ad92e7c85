/*
 * Offers the homes of a plot that the player does not own yet, one page each. Init fills houses
 * and the dots, then Show draws the page whose index is in at. Show runs again for a clicked dot,
 * a change of currency, and when a purchase starts or fails, and it alone decides which buttons
 * are enabled. Buy asks for consent, sends the request and leaves the panel on success.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Homes;

/// <summary>Sells the available homes of one plot.</summary>
public sealed class PropertyStorePanel : UIPanel<PropertyStoreView>
{
    readonly List<ScrollPageWidget> dots = [];
    List<House> houses = [];
    int at;
    bool isBuying;

    /// <summary>
    /// Null while houses is empty: before Init, or on a plot where nothing is left to sell.
    /// </summary>
    House? Shown => at < houses.Count ? houses[at] : null;

    static int Old => StoreManager.House.Data.MyHouseId;

    public void Init(int plot)
    {
        houses = [.. StoreManager.House.Op.GetHouseIdsByPlotId(plot).Except(StoreManager.House.Data.OwnHouseIds)
            .Select(static id => ConfigLoader.HouseMap[id])];
        foreach (var house in houses)
            if (houses.Count > 1 && UIManager.CreateWidgetSync<ScrollPageWidget>() is { } dot)
            {
                // dots.Count is read before Add, so it equals the place that the dot is about to
                // take, which Show compares with the index.
                dot.Init(dots.Count, Show);
                dots.Add(dot);
                View.pageGroup.Add(dot.RootElement!);
            }
        Show(0);
    }

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.closeButton.onClick = () => GoBack();
        View.purchaseButton.onClick = () => Buy(0).Forget();
        View.tradeInButton.onClick = () => Buy(Old).Forget();
        Listen(InventoryEvents.UpdateCurrencyAmount, () => Show(at));
        StayAtPlace();
        return UIManager.PreloadWidget<ScrollPageWidget>();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(dots);

    /// <summary>
    /// Returns what remains to be paid if the old home is given in exchange, for half its price. Negative if money is left.
    /// </summary>
    static long RestFor(House house, int old) => house.costPrice - ConfigLoader.HouseMap[old].costPrice / 2;

    void Show(int index)
    {
        at = index;
        for (var i = 0; i < dots.Count; i++)
            dots[i].SetSelected(i == index);
        View.garageGroup.IsShown = View.treasureGroup.IsShown = Shown != null;
        // Disabled first because the early returns below skip the lines that enable them: both on
        // an empty plot, the exchange alone if the player has no home.
        View.purchaseButton.IsEnabled = View.tradeInButton.IsEnabled = false;
        View.shortLabel.IsShown = false;
        if (Shown is not { } house)
        {
            View.houseNameLabel.text = "#这里没有在售的房子";
            return;
        }
        View.houseNameLabel.text = house.houseName;
        View.descLabel.text = house.houseDesc;
        View.priceLabel.text = Prices.Show(house.costPrice);
        View.garageLabel.text = Phrase.Of("{0}个车位", ConfigLoader.GarageMap.GetValueOrDefault(house.garageId)?.spotList.Count ?? 0);
        View.treasureLabel.text = Phrase.Of("{0}处可以摆放发现", house.placeTreasureNum.x + house.placeTreasureNum.y + house.placeTreasureNum.z);
        MuiUtil.ShowPicture(View.thumbnailImage, house.thumbnail).Forget();
        var money = MoneyManager.GetMoney(ConfigEnum.MoneyType.Cash);
        View.purchaseButton.IsEnabled = !isBuying && money >= house.costPrice;
        View.shortLabel.IsShown = money < house.costPrice;
        // Also set if the money suffices. The amount is then zero or negative, but the label is
        // hidden.
        View.shortLabel.text = Phrase.Of("买房还差{0}", Prices.Show(house.costPrice - money));
        View.tradeInButton.IsShown = Old != StoreHouseOperation.None;
        if (Old == StoreHouseOperation.None)
            return;
        // For a home at 300 and an old one at 800, rest is 300 - 400 = -100, so the label promises
        // 100 to the player. The halving is an integer division and drops the fraction of an odd
        // price.
        var rest = RestFor(house, Old);
        View.tradeInLabel.text = Phrase.Of(rest < 0 ? "以旧换新：得到{0}" : "以旧换新：{0}", Prices.Show(Math.Abs(rest)));
        View.tradeInButton.IsEnabled = !isBuying && money >= rest;
    }

    /// <summary>Returns whether the player agrees to buy the home, for money alone or together with the old home.</summary>
    Task<bool> AskFor(House house, int old)
    {
        // 0 means a purchase without exchange, here and in OldCfgId. It differs from None, which
        // is -1 and marks a player without a home.
        if (old == 0)
            return Payment.Agree(this, house.houseName, house.costPrice);
        var rest = RestFor(house, old);
        return Payment.Ask(this, Phrase.Of(rest < 0 ? "要用{0}换{1}并得到¥{2}吗？" : "要用{0}加¥{2}换{1}吗？",
            Phrase.Of(ConfigLoader.HouseMap[old].houseName), Phrase.Of(house.houseName), Prices.Show(Math.Abs(rest))));
    }

    async Task Buy(int old)
    {
        if (isBuying || Shown is not { } house || !await AskFor(house, old))
            return;
        isBuying = true;
        // Redraws with isBuying set, which disables both buttons. A currency event during the
        // request also calls Show and leaves them disabled.
        Show(at);
        var answer = await NetCmd.BuyHouse(new BuyHouseReq { CfgId = house.id, OldCfgId = old });
        isBuying = false;
        // The panel may have lost its view during the request, so nothing below may run then.
        if (!HasView)
            return;
        if (!answer.IsOk())
        {
            Show(at);
            return;
        }
        AudioManager.PlayPurchaseSound();
        MuiUtil.ShowNotification(Phrase.Of("[{0}]是你的了", Phrase.Of(house.houseName)), true);
        GoBack();
    }
}

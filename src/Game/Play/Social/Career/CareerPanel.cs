/*
 * Requests a player's data and builds the page from it. OnOpen picks the player, starts the
 * request, creates the tab and the value rows, and only then waits for the answer, which
 * ShowPlayer turns into figures, a skill and a picture. The player's own figures come largely from
 * local data, those of others from the answer. Add puts widgets into the view and into the list
 * that OnClear clears. The panel can close during a wait, so HasView is checked before the view is
 * used again.
 */
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigConst;

namespace Veyra.Play.Social;

/// <summary>Career page of a player: level, wealth, skills and appearance.</summary>
public sealed class CareerPanel : UIPanel<CareerView>
{
    /// <summary>Width and height in pixels of the picture of the player.</summary>
    const int PictureSize = 1024;

    static readonly (string Title, string Sign)[] titles =
        [("#身价", "wallet"), ("#产业价值", "house"), ("#载具价值", "car"), ("#藏品价值", "painting"), ("#生涯累计收益", "coins")];

    readonly List<UIWidget> widgets = [];
    /// <summary>
    /// In the order of titles, so that SetValue finds a row by its index there.
    /// </summary>
    readonly List<PlayerValueWidget> values = [];
    CareerAttributeWidget? opened;
    ModelPart? picture;

    public async Task ShowPlayer(UserRes user, bool isOwn)
    {
        // Copies the page, because the network layer reuses the message.
        var page = new UserRes();
        page.CloneFrom(user);
        var self = isOwn ? DataManager.Player : null;
        (await Add<CareerPlayerRankWidget>(View.infoGroup))?.Init(page, self?.StatisticsInfo);
        if (!HasView)
            return;
        SetValue(0, page.Worth);
        (List<int> houses, List<int> vehicles) = isOwn
            ? (StoreManager.House.Data.OwnHouseIds, StoreManager.Vehicle.Data.OwnVehicleProductIds)
            : ([.. page.HouseList.Select(static house => house.HouseId)],
                [.. page.VehicleList.Select(static vehicle => vehicle.ProductId)]);
        // A house without a config row counts as 0.
        SetValue(1, houses.Sum(static house => Prices.GetWhole(ConfigLoader.HouseMap.GetValueOrDefault(house)?.costPrice ?? 0)));
        SetValue(2, vehicles.Sum(PriceOf));
        SetValue(4, self?.StatisticsInfo?.TreasureEarn ?? page.TreasureEarn);
        // Null means that the skill isn't known, and then no widget is added.
        if (StaminaOf(self, page) is { } stamina && await Add<CareerAttributeWidget>(View.infoGroup) is { } attribute)
            attribute.Init(GameplayFlag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, stamina, OnAttributeClick);
        var shown = page.User is { } human
            ? await MuiModelTool.ShowModel((ConfigEnum.Gender)human.Gender, human.PartList, PictureSize, PictureSize)
            : null;
        if (shown == null)
            return;
        if (!HasView)
        {
            // OnClear clears only the model in picture, which isn't set yet, so a model that
            // arrives after closing is cleared here.
            MuiModelTool.ClearModel(shown.index);
            return;
        }
        picture = shown;
        shown.ShowIn(View.playerModelImage);
    }

    protected override async Task OnOpen()
    {
        TakeInput<CareerUiMode>();
        MuiUtil.ShowBackButton("#生涯", () => GoBack());
        MuiTool.EffectTool?.ToggleScreenBlurEffect(true, 1);
        View.contentGroup.On<PointerDownEvent>(_ => CloseDescription());
        var own = DataManager.Player?.BaseInfo?.RoleId ?? 0;
        // A role id left in CheckCareerRoleId wins; 0 means the player himself. It is reset below,
        // so that the next opening shows him again.
        var roleId = StoreManager.Social.Data.CheckCareerRoleId is not 0 and var asked ? asked : own;
        StoreManager.Social.Data.CheckCareerRoleId = 0;
        if (roleId == own)
            UIManager.Open<CashPanel>().Forget();
        else
            StoreManager.Social.Op.GetFollowList().Forget();
        // Starts the request before the widgets are made, so that both run at the same time; the
        // answer is used only after the rows were created.
        var asking = NetCmd.GetUser(new UserReq { RoleId = roleId });
        (await Add<CareerNavWidget>(View.navGroup))?.SetNavInfo("#角色");
        foreach (var (title, sign) in titles)
            if (await Add<PlayerValueWidget>(View.detailGroup) is { } value)
            {
                value.SetTitle(title, sign);
                values.Add(value);
            }
        var answer = await asking;
        if (!HasView)
            return;
        if (answer.IsOk())
            await ShowPlayer(answer.Data, isOwn: roleId == own);
        else
            MuiUtil.Refuse(NetManager.Explain(answer.Error));
    }

    protected override void OnClose()
    {
        UIManager.Close(PanelEnum.Cash).Forget();
        MuiUtil.HideBackButton();
        MuiTool.EffectTool?.ToggleScreenBlurEffect(false, 1);
    }

    protected override void OnClear()
    {
        MuiModelTool.ClearModel(picture?.index ?? 0);
        MuiUtil.ClearWidgets(widgets);
    }

    /// <summary>
    /// Returns null if the panel is closed or the widget can't be created. A widget that is ready
    /// only after the panel closed is cleared at once, because it never enters the list.
    /// </summary>
    async Task<T?> Add<T>(Element group) where T : UIWidget, new()
    {
        if (!HasView || await UIManager.CreateWidget<T>() is not { RootElement: { } root } widget)
            return null;
        if (!HasView)
        {
            widget.Clear();
            return null;
        }
        group.Add(root);
        widgets.Add(widget);
        return widget;
    }

    void SetValue(int row, long money)
    {
        if (row < values.Count)
            values[row].SetValue(money);
    }

    static double? StaminaOf(PlayerData? self, UserRes page) => self != null
        ? self.GASData?.Attributes.GetValueOrDefault(GameplayFlag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA)?.CurrentValue
        : page.GrowthAttributeList.Find(static attribute => attribute.Key == GameplayFlag.GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA)?.CurrentValue;

    /// <summary>Returns the original price of a vehicle.</summary>
    static long PriceOf(int product) => ConfigLoader.VehicleProductMap.TryGetValue(product, out var row)
        && row.originalPrice is [var first, ..]
        ? Prices.GetCostByCostId(first) : 0;

    void OnAttributeClick(CareerAttributeWidget attribute)
    {
        // Hides the former description first. The widget shows its own after this call, so only
        // one is open.
        CloseDescription();
        opened = attribute;
    }

    void CloseDescription()
    {
        opened?.HideDetail();
        opened = null;
    }
}

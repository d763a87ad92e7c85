using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Rent;

/// With which vehicle he drives in a match: one of his own, or one that is lent for a price.
public sealed class RentVehiclePanel : UIPanel<RentVehicleView>
{
    readonly List<VehicleListOptionWidget> options = [];
    VehicleListOptionWidget? selected;
    PlayVehicle? rule;
    Action? chosen;
    int clock = -1;

    /// By a row of PlayVehicle. What follows once the server knows his choice is for whoever opens it: the match begins, or he is ready.
    public async Task Choose(int playVehicleCfgId, Action chosen)
    {
        this.chosen = chosen;
        StoreManager.MatchInfo.Data.Rent = 0;
        if (!ConfigLoader.PlayVehicleMap.TryGetValue(playVehicleCfgId, out rule))
            return;
        await UIManager.PreloadWidget<VehicleListOptionWidget>();
        await StoreManager.Garage.Op.Fetch();
        if (!HasView)
            return;
        View.requiredVehicleLabel.text = string.Join(" ", rule.limitVehicleType.Select(static type => Phrase.Of($"VehicleType_{(int)type}")));
        foreach (var vehicle in StoreManager.Garage.Data.Garages.Values.SelectMany(static garage => garage.Spaces.Values))
            if (vehicle?.Row is { } row)
                Add(View.vehicleStockGroup, row)?.Show(vehicle, !vehicle.IsDead && (rule.limitVehicleType.Count == 0 || rule.limitVehicleType.Contains(row.vechicleType)));
        View.vehicleStockConGroup.Style.Display = options.Count > 0 ? Display.Flex : Display.None;
        foreach (var id in rule.rentVehicleList)
            if (ConfigLoader.VehicleRentMap.TryGetValue(id, out var rent)
                && ConfigLoader.VehicleMap.TryGetValue(rent.rentVehicleList, out var lent)
                && ConfigLoader.VehicleBaseMap.TryGetValue(lent.vehicleType, out var row))
                Add(View.vehicleRentGroup, row)?.Show(rent);
        Select(options.Find(static option => option.CanUse));
    }

    protected override Task OnOpen()
    {
        CursorManager.ShowCursor();
        InputManager.EnterMode<CommonUiMode>();
        View.startButton.onClick = () => Start().Forget();
        ListenInput(InputEventId.CommonUIOnEsc, () => GoBack());
        // After that the match begins with what costs nothing.
        if (StoreManager.MatchInfo.Data is { State: MatchStateProto.Ready, EndStamp: > 0 and var end })
            clock = TimeManager.StartCountdownByEndTime(end, left => View.startButton.Walk().OfType<MLabel>().First().text = $"{Phrase.Of("开始比赛")}  {left}", null);
        // The others may be on their way already.
        Listen(MatchEvents.MatchStateChanged, static state =>
        {
            if (state != MatchStateProto.Ready)
                UIManager.Close(PanelEnum.RentVehicle).Forget();
        });
        return Task.CompletedTask;
    }

    /// Then he drives what costs nothing.
    public override bool GoBack()
    {
        chosen?.Invoke();
        return base.GoBack();
    }

    protected override void OnClose()
    {
        TimeManager.CancelCountdown(clock);
        CursorManager.HideCursor();
        InputManager.ExitMode<CommonUiMode>();
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(options);

    VehicleListOptionWidget? Add(Element group, VehicleBase row)
    {
        if (UIManager.CreateWidgetSync<VehicleListOptionWidget>() is not { RootElement: { } root } option)
            return null;
        options.Add(option);
        group.Add(root);
        option.Init(row, Select);
        return option;
    }

    void Select(VehicleListOptionWidget? option)
    {
        selected?.ToggleSelectedStyle(false);
        selected = option;
        selected?.ToggleSelectedStyle(true);
        if (selected != null)
            MuiUtil.ShowPicture(View.vehicleModelImage, selected.Row.imageResources).Forget();
    }

    async Task Start()
    {
        if (selected is not { } choice || rule == null)
            return;
        var answer = choice.Own != null
            ? await NetCmd.PlaySelectSelfVehicle(new PlaySelectSelfVehicleReq { PlayVehicleId = rule.id, TargetVehicleId = choice.Own.UniqueId })
            : await NetCmd.PlayRentVehicle(new PlayRentVehicleReq { PlayVehicleId = rule.id, RentVehicle = choice.Rent!.id });
        if (!answer.IsOk() || !HasView)
            return;
        StoreManager.MatchInfo.Data.Rent = choice.Rent is { } rent ? Prices.GetCostByCostId(rent.price) : 0;
        chosen?.Invoke();
        UIManager.Close(PanelEnum.RentVehicle).Forget();
    }
}

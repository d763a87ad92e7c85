using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Play.Driving.Rent;

/// <summary>Lets the player choose a vehicle for a match: an owned one, or a rented one.</summary>
public sealed class RentVehiclePanel : UIPanel<RentVehicleView>
{
    readonly List<VehicleListOptionWidget> options = [];
    VehicleListOptionWidget? selected;
    PlayVehicle? rule;
    Action? chosen;
    int clock = -1;

    /// <summary>
    /// Shows the vehicles allowed by a row of the table PlayVehicle. <paramref name="chosen"/> is called when the server has accepted the
    /// choice, or when the player goes on without one. The panel closes when the server knows that the player is ready.
    /// </summary>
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
        View.requiredVehicleLabel.text = string.Join(" ",
            rule.limitVehicleType.Select(static type => Phrase.Of($"VehicleType_{(int)type}")));
        foreach (var vehicle in StoreManager.Garage.Data.Garages.Values.SelectMany(static garage => garage.Spaces.Values))
            if (vehicle?.Row is { } row)
            {
                var isAllowed = rule.limitVehicleType.Count == 0 || rule.limitVehicleType.Contains(row.vechicleType);
                Add(View.vehicleStockGroup, row)?.Show(vehicle, !vehicle.IsDead && isAllowed);
            }
        View.vehicleStockConGroup.IsShown = options.Count > 0;
        foreach (var id in rule.rentVehicleList)
            if (ConfigLoader.VehicleRentMap.TryGetValue(id, out var rent)
                && ConfigLoader.VehicleMap.TryGetValue(rent.rentVehicleList, out var lent)
                && ConfigLoader.VehicleBaseMap.TryGetValue(lent.vehicleType, out var row))
                Add(View.vehicleRentGroup, row)?.Show(rent);
        Select(options.Find(static option => option.CanUse));
    }

    protected override Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.startButton.onClick = () => Start().Forget();
        ListenInput(InputEventId.CommonUIOnEsc, () => GoBack());
        // When the time is up, the match starts with the marked vehicle if it is the player's own, otherwise with one that costs nothing.
        if (StoreManager.MatchInfo.Data is { State: MatchStateProto.Ready, EndStamp: > 0 and var end })
            clock = TimeManager.StartCountdownByEndTime(end,
                left => View.startButton.Walk().OfType<MLabel>().First().text = Phrase.Of("开始比赛（{0} 秒）", left), null);
        // The match also starts if the player hasn't chosen a vehicle yet.
        Listen(MatchEvents.MatchChanged, static () =>
        {
            if (!StoreManager.MatchInfo.Data.AwaitsPlayer)
                UIManager.Close(PanelEnum.RentVehicle).Forget();
        });
        return Task.CompletedTask;
    }

    /// <summary>Ends the choice. The player then gets the marked vehicle if he owns it, otherwise one that costs nothing.</summary>
    public override bool GoBack()
    {
        if (chosen == null)
            return base.GoBack();
        chosen();
        return true;
    }

    protected override void OnClose() => TimeManager.CancelCountdown(clock);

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
        if (selected == null)
            return;
        VehiclePicture.Show(View.vehicleModelImage, selected.Row, selected.Colors);
        View.startButton.SetClass("pays", selected.Rent != null);
        if (selected.Own is { } own)
            TakeOwn(own.UniqueId).Forget();
    }

    /// <summary>Tells the server at once that the player comes in his own vehicle, in case the time runs out.</summary>
    Task<Result<NullRes>> TakeOwn(uint vehicle) =>
        NetCmd.PlaySelectSelfVehicle(new PlaySelectSelfVehicleReq { PlayVehicleId = rule!.id, TargetVehicleId = vehicle });

    async Task Start()
    {
        if (selected is not { } choice || rule == null)
            return;
        var answer = choice.Own != null
            ? await TakeOwn(choice.Own.UniqueId)
            : await NetCmd.PlayRentVehicle(new PlayRentVehicleReq { PlayVehicleId = rule.id, RentVehicle = choice.Rent!.id });
        if (!answer.IsOk() || !HasView)
            return;
        StoreManager.MatchInfo.Data.Rent = choice.Rent is { } rent ? Prices.GetCostByCostId(rent.price) : 0;
        chosen?.Invoke();
    }
}

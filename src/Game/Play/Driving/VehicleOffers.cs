/*
 * Turns the nearest vehicle into prompts and takes them back when they no longer apply. Offer
 * works out which actions are possible, compares them with the prompts on screen and rebuilds
 * these only if something differs. Normal vehicles and traffic cars exclude each other: Offer sets
 * GivesWay to hold back the traffic prompt, and the traffic prompt's Shown event withdraws the
 * ones here. Listening lasts from Begin to End. The class also shows repair progress and several
 * driving notices.
 */
using Veyra.Play.Driving.Trunk;
using Veyra.Play.Offers;

namespace Veyra.Play.Driving;

/// <summary>Shows the prompts for the nearest vehicle: to drive it, ride along, repair it or open its trunk.</summary>
public sealed class VehicleOffers : EventListener
{
    const string DriveIcon = "UI/Signs/car.sign", RideIcon = "UI/Signs/people.sign", RepairIcon = "UI/Signs/wrench.sign",
        TrunkIcon = "UI/Signs/bag.sign";

    readonly TrafficCarOffer trafficCar = new();

    /// <summary>
    /// Ids of the prompts on screen. Only a positive id stands for a prompt, and -1 means none.
    /// </summary>
    int driveTip = -1, rideTip = -1, repairTip = -1, trunkTip = -1;

    /// <summary>Text of the prompt for driving, or null if there is none.</summary>
    string? drive;

    /// <summary>Entity of the vehicle in which the player sat last.</summary>
    ulong ridden;

    /// <summary>The vehicle that the prompts belong to.</summary>
    Vehicle? offered;

    public VehicleOffers()
    {
        // Nothing is handled until Begin, although the handlers are registered here.
        IsListening = false;
        trafficCar.Shown += Withdraw;
        Listen(DrivingEvents.PlayerNearestHasVehicle, Offer);
        Listen(PlayerEvents.PlayerStateChanged, state =>
        {
            // Remembered after the player gets out, so that IsOnMission can recognise the vehicle
            // later.
            if (state is VehicleStateBase && Player?.InteractCompNew.DrivingComp.DrivingVehicle is { } vehicle)
                ridden = vehicle.NetId;
            // Someone who sits in a vehicle, is dead or has fallen can't use a prompt. Any other
            // state may allow the traffic prompt again, and ShowAgain checks that itself.
            if (state is VehicleStateBase or DeadState or RagdollState)
                WithdrawAll();
            else
                trafficCar.ShowAgain();
        });
        Listen(DrivingEvents.RepairBegins, static vehicle => ShowRepair(vehicle).Forget());
        Listen(VehicleEvents.TrailerHitched, static isHitched =>
            MuiUtil.ShowNotification(isHitched ? "#拖车挂上了，按 H 松开" : "#拖车松开了", true));
        Listen(HudMsg.Shown, static notice => MuiUtil.ShowCommonTips(new TextTipInfo
            { TipId = "Aircraft", tip = Phrase.Of(notice.Text), ShowTime = notice.Seconds }));
        Listen(DrivingEvents.CannotGetOff, static () =>
            MuiUtil.ShowCommonTips(new TextTipInfo { TipId = "CanGetOffCar", tip = Phrase.Of("这里无法下车"), ShowTime = 3.5f }));
    }

    static PlayerController? Player => PlayerManager.Controller.Alive();

    public void Begin()
    {
        IsListening = true;
        trafficCar.Begin();
    }

    public void End()
    {
        IsListening = false;
        trafficCar.End();
        Withdraw();
    }

    void WithdrawAll()
    {
        trafficCar.Withdraw();
        Withdraw();
    }

    /// <summary>
    /// Also forgets the vehicle and the text. The next Offer then finds a difference and builds the
    /// prompts again, even for the same vehicle.
    /// </summary>
    void Withdraw()
    {
        Take(ref driveTip);
        Take(ref rideTip);
        Take(ref repairTip);
        Take(ref trunkTip);
        (offered, drive) = (null, null);

        static void Take(ref int tip)
        {
            if (tip > 0)
                MuiUtil.ClearClientInteractTip(tip);
            tip = -1;
        }
    }

    void Offer(Vehicle? vehicle)
    {
        // With no vehicle near, or no living player, the way is free for traffic cars.
        if (vehicle == null || Player is not { } player)
        {
            Withdraw();
            trafficCar.GivesWay = false;
            return;
        }
        var driving = player.InteractCompNew.DrivingComp;
        // No text means no prompt for driving: the vehicle is locked or has no free driver's seat.
        // Otherwise the text depends on the vehicle: one that is ridden comes first, then one
        // without an owner (missing data or owner 0) is offered for rent, and the rest are offered
        // to drive.
        var words = vehicle.VehicleStatusComp.IsLocked || driving.FindSeat(vehicle, ride: false) == null ? null
            : Phrase.Of(vehicle.Kind.IsRidden ? "骑行" : vehicle.Data?.VehicleOwner is not { OwnerId: not 0 } ? "租用" : "驾驶");
        var canRide = !vehicle.VehicleStatusComp.IsLocked && driving.FindSeat(vehicle, ride: true) != null;
        // Repairing needs all three: a player on foot, standing or crouched, a vehicle that needs
        // it, and at least one repair tool in the bag.
        var canRepair = player.FsmComp.CurrentState is MoveState or CrouchState && PlayerInteractWithVehicleComp.IsNeedRepairing(vehicle)
            && StoreManager.Backpack.Data.HasItem(PlayerInteractWithVehicleComp.RepairToolItemCfgId, 1);
        var canOpen = player.FsmComp.CurrentState is MoveState && VehicleTrunkPanel.IsAtTrunk(vehicle, player);
        // One possible action is enough to hold back the traffic prompt. This is set before the
        // comparison below, so it is up to date even when the prompts stay as they are.
        trafficCar.GivesWay = words != null || canRide || canRepair || canOpen;
        // Leaves the prompts alone if nothing has changed. The comparison with 0 binds first, so
        // each pair asks whether the action is possible exactly when its prompt exists. With
        // rideTip 7 and canRide false, false == true fails and the prompts are rebuilt.
        if (vehicle == offered && words == drive && canRide == rideTip > 0 && canRepair == repairTip > 0 && canOpen == trunkTip > 0)
            return;
        Withdraw();
        (offered, drive) = (vehicle, words);
        var kind = vehicle.IsOwn || IsOnMission(vehicle) ? OfferKind.OwnVehicle : OfferKind.Vehicle;
        // A player behind the vehicle is offered the trunk first.
        if (canOpen)
            trunkTip = MuiUtil.AddInteractTip(Phrase.Of("后备箱"), TrunkIcon, () => VehicleTrunkPanel.Open(vehicle).Forget(),
                static () => 0, () => PlaceOf(vehicle), kind);
        if (words != null)
            driveTip = MuiUtil.AddInteractTip(words, DriveIcon,
                static () => EventManager.SendEvent(DrivingEvents.PlayerGetOnCarInput), Away,
                () => PlaceOf(vehicle), kind);
        if (canRide)
            rideTip = MuiUtil.AddInteractTip(Phrase.Of("乘坐"), RideIcon,
                static () => EventManager.SendEvent(DrivingEvents.PlayerGetOnCarRideInput), Away,
                () => PlaceOf(vehicle), kind);
        if (canRepair)
            repairTip = MuiUtil.AddInteractTip(Phrase.Of("修理"), RepairIcon,
                () => player.InteractCompNew.playerInteractWithVehicleComp.Repair(vehicle), Away,
                () => PlaceOf(vehicle), kind);

        // Measures to the nearest point of the vehicle, not its centre, so long vehicles aren't
        // put at a disadvantage. A mission goal returns -1, which is less than any distance and
        // also less than the 0 of the trunk. A vehicle that is gone returns -1 too, before its
        // position is read.
        float Away() => vehicle.Alive() == null || MapManager.IsGoal(vehicle.NetId) ? -1
            : Vector3.Distance(vehicle.NearestPoint(player.Transform.Position), player.Transform.Position);
    }

    /// <summary>Returns true if the player has come here in this vehicle for a mission or a job.</summary>
    bool IsOnMission(Vehicle vehicle) =>
        vehicle.NetId == ridden && (MissionManager.curMissionCfg != null || WorldMissionManager.IsInWorldMission);

    /// <summary>Returns the position of the prompts, at the height of the windows.</summary>
    static Vector3? PlaceOf(Vehicle vehicle) => vehicle.Alive()?.Transform.Position + Vector3.UnitY;

    /// <summary>Shows a progress bar above the player until the repair ends or is interrupted.</summary>
    static async Task ShowRepair(Vehicle vehicle)
    {
        if (Player?.InteractCompNew.playerInteractWithVehicleComp is not { } repair
            || await MuiUtil.GetInteractiveProgressPanelHandle() is not { } panel)
            return;
        // The same id must be used to create, update and close the bar.
        var id = (int)vehicle.NetId;
        await panel.CreateCustomProgress(id, PlayerManager.PlayerTransform, new Vector2(0, -160), RepairIcon);
        // Runs once per frame. The repair counts as over as soon as OperatingVehicle is no longer
        // this vehicle, whether it was finished or broken off.
        for (; panel.isOpen && repair.OperatingVehicle == vehicle; await Frame.Next())
            panel.SetProcessBarValue(id, repair.RepairProgress);
        // If the panel itself was closed, there is no bar left to remove.
        if (panel.isOpen)
            panel.CloseProgressBar(id);
    }
}

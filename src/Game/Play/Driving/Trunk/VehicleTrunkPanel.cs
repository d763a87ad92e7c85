using Veyra.Play.Inventory;
using VehiclePartsTypes = Veyra.Config.ConfigEnum.VehiclePartsTypes;

namespace Veyra.Play.Driving.Trunk;

/// <summary>The trunk of the player's car. The bag is shown on the left, the trunk on the right.</summary>
public sealed class VehicleTrunkPanel : UIPanel<VehicleTrunkView>
{
    /// <summary>Maximum distance in metres behind the car from which the trunk can be reached.</summary>
    const float Behind = 1.5f;

    /// <summary>Maximum distance in metres to the left or right of the car's centre line from which the trunk can be reached.</summary>
    const float Aside = 1;

    /// <summary>Speed of the opening lid in degrees per second.</summary>
    const float Swinging = 160;

    readonly List<TrunkSlotWidget> carried = [], stored = [];
    Vehicle? vehicle;
    float opened;

    /// <summary>The lid of the trunk or the tailgate, or null if the car has none.</summary>
    VehicleDetachablePart? Lid => vehicle.Alive()?.VehiclePrefabConfig.detachableParts
        .FirstOrDefault(static part => part.partType == VehiclePartsTypes.Trunk);

    internal static bool IsAtTrunk(Vehicle vehicle, PlayerController player)
    {
        if (!vehicle.IsCarVehicle() || vehicle.VehicleStatusComp.IsDead
            || vehicle.Data?.VehicleOwner is not { OwnerId: not 0 and var owner } || owner != player.Data?.BaseInfo?.RoleId
            || vehicle.VehiclePrefabConfig.BoundingBoxRearLeft is not { } corner)
            return false;
        var place = vehicle.Transform.ToLocal(player.Transform.Position);
        return MathF.Abs(place.X) < Aside && place.Z < corner.LocalPosition.Z && place.Z > corner.LocalPosition.Z - Behind;
    }

    internal static async Task Open(Vehicle vehicle)
    {
        if (await UIManager.Open<VehicleTrunkPanel>() is not { } panel || vehicle.Alive() == null)
            return;
        panel.vehicle = vehicle;
        AudioManager.Play3DAudioAt("Car_Door_Open", vehicle.Object);
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        UIManager.RootView.SetClass("titled", true);
        View.closeButton.onClick = Leave;
        ListenInput(InputEventId.CommonUIOnEsc, Leave);
        await UIManager.PreloadWidget<TrunkSlotWidget>();
        if (!HasView)
            return;
        Listen(InventoryEvents.AnyItemUpdate, Refresh);
        Listen(InventoryEvents.AnyVehicleItemUpdate, Refresh);
        Refresh();
    }

    /// <summary>Opens the lid gradually, and closes the panel if the player walks away.</summary>
    protected override void OnUpdate(float deltaTime)
    {
        if (vehicle is null)
            return;
        if (PlayerManager.Controller.Alive() is not { FsmComp.CurrentState: MoveState } || vehicle.Alive() == null)
            Leave();
        else if (Lid is { IsEnabled: false } lid && lid.WideOpen is var goal && opened != goal)
            lid.Open(opened += Math.Clamp(goal - opened, -Swinging * deltaTime, Swinging * deltaTime));
    }

    protected override void OnClose()
    {
        UIManager.RootView.SetClass("titled", false);
        if (Lid is { IsEnabled: false } lid)
        {
            lid.Open(0);
            AudioManager.Play3DAudioAt("Car_Door_Close", lid.Object);
        }
        (vehicle, opened) = (null, 0);
    }

    protected override void OnClear()
    {
        MuiUtil.ClearWidgets(carried);
        MuiUtil.ClearWidgets(stored);
    }

    static void Leave() => UIManager.Close(PanelEnum.VehicleTrunk).Forget();

    void Refresh()
    {
        var (bag, trunk) = (StoreManager.Backpack, StoreManager.Trunk);
        Fill(carried, View.bagScrollView, bag.Data,
            static item => StoreManager.Backpack.Op.MoveItemToVehicle(item.Index, item.Amount, null));
        Fill(stored, View.trunkScrollView, trunk.Data.Trunk,
            static item => StoreManager.Trunk.Op.MoveItemToBackpack(item.Index, item.Amount, null));
        View.roomLabel.text = $"{trunk.Data.Trunk.Items.Count} / {trunk.Data.Trunk.MaxSlotCount}";
    }

    /// <summary>Fills a list. Weapons aren't listed, because they can't be put into the trunk.</summary>
    static void Fill(List<TrunkSlotWidget> slots, MScrollView list, StoreBackpackData bag, Action<Item> move)
    {
        var i = 0;
        foreach (var item in bag.Items.Values.Where(static item => item is not ItemWeapon && item.CfgId != StoreBackpackData.MoneyId)
            .OrderBy(static item => item.Index))
        {
            if (i == slots.Count)
            {
                if (UIManager.CreateWidgetSync<TrunkSlotWidget>() is not { RootElement: { } root } made)
                    return;
                slots.Add(made);
                list.AddElement(root);
            }
            slots[i].RootElement!.IsShown = true;
            slots[i++].Show(item, () => move(item));
        }
        for (; i < slots.Count; i++)
            slots[i].RootElement!.IsShown = false;
    }
}

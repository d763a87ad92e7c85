namespace Veyra.World.Player;

/// <summary>Values that one feature stores for another, for example a menu for a state of the player.</summary>
public sealed class GlobalDataComp : Comp, IUpdate
{
    /// <summary>Areas around the player, and whether each allows the player to call a vehicle.</summary>
    readonly Dictionary<int, bool> callVehicleTrigger = [];

    /// <summary>Id of the pose for tipping a dancer; 0 for none. Takes precedence over the chosen pose.</summary>
    public int HighHeelTipPoseId { get; private set; }

    public string? PoseClipPath { get; private set; }

    public int PoseDataID { get; private set; }

    /// <summary>Id of the item that the player holds up; 0 for none.</summary>
    public int ShowItemStateId { get; private set; }

    public ulong VendingMachineNetId { get; private set; }

    public int BillboardId { get; private set; }

    public int TreasureId { get; private set; }

    /// <summary>Entity id of the wounded player whom this player helped last; 0 for none.</summary>
    public ulong RevivalNetId { get; private set; }

    public bool IsInInteract { get; private set; }

    /// <summary>Entity id of the dancer whom the player watches; 0 for none.</summary>
    public ulong DancingGirlNetId { get; private set; }

    public bool IsDancingGirlDancing => NetObjectManager.Query(DancingGirlNetId)?.Data?.DancingGirlData is { IsDancingGirlDancing: true };

    /// <summary>Seconds until the player can call a vehicle again.</summary>
    public float CallVehicleCDTime { get; private set; }

    public bool IsUseTeleportView { get; private set; } = true;

    public void SetHighHeelTipPoseId(int value) => HighHeelTipPoseId = value;

    public void SetPoseClipPath(string? value) => PoseClipPath = value;

    public void SetPoseDataID(int value) => PoseDataID = value;

    public void SetShowItemStateId(int value) => ShowItemStateId = value;

    public void SetVendingMachineNetId(ulong value) => VendingMachineNetId = value;

    public void SetBillboardId(int value) => BillboardId = value;

    public void SetTreasureId(int value) => TreasureId = value;

    public void SetRevivalNetId(ulong value) => RevivalNetId = value;

    public void SetIsInInteract(bool value) => IsInInteract = value;

    public void SetDancingGirlNetId(ulong value) => DancingGirlNetId = value;

    public void ClearDancingGirlNetId() => DancingGirlNetId = 0;

    public void SetCallVehicleCDTime(float value) => CallVehicleCDTime = value;

    public void SetIsUseTeleportView(bool value) => IsUseTeleportView = value;

    public void SetCallVehicleTrigger(int id, bool isCanCallVehicle) => callVehicleTrigger[id] = isCanCallVehicle;

    public void RemoveCallVehicleTrigger(int id) => callVehicleTrigger.Remove(id);

    /// <summary>Returns false if any area around the player forbids calling a vehicle.</summary>
    public bool CheckCanCallCar() => !callVehicleTrigger.ContainsValue(false);

    public void OnUpdate(float dt) => CallVehicleCDTime = Math.Max(CallVehicleCDTime - dt, 0);

    protected override void OnClear()
    {
        callVehicleTrigger.Clear();
        ClearDancingGirlNetId();
    }
}

namespace Veyra.World.Player;

/// Where one feature leaves a value for another: a panel for a state, a place in the world for a panel.
public sealed class GlobalDataComp : Comp, IUpdate
{
    /// Places that forbid to call a vehicle, or allow it again.
    readonly Dictionary<int, bool> callVehicleTrigger = [];

    /// Above 0 it chooses the pose of that tip.
    public int HighHeelTipPoseId { get; private set; }

    public string? PoseClipPath { get; private set; }

    public int PoseDataID { get; private set; }

    /// The item that he holds up to be seen.
    public int ShowItemStateId { get; private set; }

    public ulong VendingMachineNetId { get; private set; }

    public int BillboardId { get; private set; }

    public int TreasureId { get; private set; }

    /// The nearest player who can be helped up.
    public ulong RevivalNetId { get; private set; }

    public bool IsInInteract { get; private set; }

    /// At whose dance he stands; 0 for none.
    public ulong DancingGirlNetId { get; private set; }

    public bool IsDancingGirlDancing => NetObjectManager.Query(DancingGirlNetId)?.Data?.DancingGirlData is { IsDancingGirlDancing: true };

    /// Seconds until he can call a vehicle again.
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

    /// False as soon as one place around him forbids it.
    public bool CheckCanCallCar() => !callVehicleTrigger.ContainsValue(false);

    public void OnUpdate(float dt) => CallVehicleCDTime = Math.Max(CallVehicleCDTime - dt, 0);

    protected override void OnClear()
    {
        callVehicleTrigger.Clear();
        ClearDancingGirlNetId();
    }
}

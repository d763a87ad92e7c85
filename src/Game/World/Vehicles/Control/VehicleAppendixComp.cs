using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.World.Vehicles;

/// <summary>
/// Applies the parts that a vehicle's owner has fitted: their effect on driving and their looks. Only vehicles with an owner have this
/// component.
/// </summary>
public sealed class VehicleAppendixComp : VehicleComp, IUpdate
{
    /// <summary>Seconds in which a new paint fades in.</summary>
    const float Painting = 0.6f;

    readonly List<VehicleAppendix> parts = [];
    readonly List<VehicleAppendixSlot> slots = [];

    /// <summary>Hash of the parts that are applied already.</summary>
    int known;
    bool isCoated;

    /// <summary>A part that the player tries out. It replaces the fitted one of its type, only on this client.</summary>
    public VehicleAppendix? Tried { get; set; }

    public CarAbility Ability { get; private set; } = new(1);

    void IUpdate.OnUpdate(float dt) => Refresh();

    /// <summary>Applies the parts if they have changed.</summary>
    public void Refresh()
    {
        if (OwnerVehicle is not { Data.BaseInfo.AppendixList: { } fitted, VehicleEngineComp.CurrentVehicleControl: { } control })
            return;
        var sum = Tried?.id ?? 0;
        foreach (var id in fitted)
            sum = sum * 31 + id;
        if (sum == known)
            return;
        known = sum;
        Collect(fitted);
        Ability = parts.Aggregate(new CarAbility(1), static (ability, part) => ability.With(part));
        if (control is IVehicleControlAppendixExtend extended)
        {
            extended.Fit(Ability);
            var tyres = Find(VehicleAppendixType.Tyre)?.carTyreConfig ?? 0;
            extended.UpdateWheelModeByConfig(ConfigLoader.CarTyreConfigsMap.GetValueOrDefault(tyres));
        }
        foreach (var slot in slots)
            slot.UpdateAppearance(Find(slot.VehicleAppendixType));
        Paint(Find(VehicleAppendixType.Coating));
    }

    /// <summary>Returns true if the part fits the vehicle. A part without a list of vehicles fits all.</summary>
    public static bool IsValid(VehicleAppendix part, int vehicleConfigId) =>
        part.vaildCarType.Count == 0 || part.vaildCarType.Contains(vehicleConfigId);

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        OwnerVehicle.Object.GetAllInChildren(slots, includeInactive: true);
    }

    protected override void OnClear()
    {
        known = 0;
        (isCoated, Tried) = (false, null);
        slots.Clear();
        base.OnClear();
    }

    void Collect(IEnumerable<int> fitted)
    {
        parts.Clear();
        foreach (var id in fitted)
            if (ConfigLoader.VehicleAppendixMap.TryGetValue(id, out var part) && IsValid(part, OwnerVehicle.vehicleConfigId)
                && part.appendixType != Tried?.appendixType)
                parts.Add(part);
        if (Tried != null)
            parts.Add(Tried);
    }

    VehicleAppendix? Find(VehicleAppendixType type) => parts.FindLast(part => part.appendixType == type);

    /// <summary>Changes the paint. Null restores the vehicle's own colours.</summary>
    void Paint(VehicleAppendix? coat)
    {
        if (coat == null && !isCoated)
            return;
        isCoated = coat != null;
        OwnerVehicle.VehicleAppearanceComp.ChangeVehicleColorGradually(coat == null
            ? [.. OwnerVehicle.Data!.BaseInfo!.ColorList.Select(static color => color / 255)]
            : [.. VehiclePaint.Parse(coat.appendixAssetsKey).Select(static color => new Vector3(color.R, color.G, color.B))],
            Painting);
    }
}

using Veyra.Config;
using static Veyra.Config.ConfigEnum;

namespace Veyra.World.Vehicles;

/// The parts that its owner has had fitted: how they change its ways, and what one sees of them. Only vehicles of somebody's own have it.
public sealed class VehicleAppendixComp : VehicleComp, IUpdate
{
    /// Seconds in which a new coat of paint appears.
    const float Painting = 0.6f;

    readonly List<VehicleAppendix> parts = [];
    readonly List<VehicleAppendixSlot> slots = [];

    /// Of the parts that are counted already.
    int known;
    bool isCoated;

    /// Felt and seen here as if it were fitted, in place of the one of its kind.
    public VehicleAppendix? Tried { get; set; }

    public CarAbility Ability { get; private set; } = new(1);

    void IUpdate.OnUpdate(float dt) => Refresh();

    /// Does nothing while they are the same.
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
            extended.UpdateWheelModeByConfig(ConfigLoader.CarTyreConfigsMap.GetValueOrDefault(Find(VehicleAppendixType.Tyre)?.carTyreConfig ?? 0));
        }
        foreach (var slot in slots)
            slot.UpdateAppearance(Find(slot.VehicleAppendixType));
        Paint(Find(VehicleAppendixType.Coating));
    }

    /// A part without a list fits all.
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

    /// Without a coat it has its own colours again.
    void Paint(VehicleAppendix? coat)
    {
        if (coat == null && !isCoated)
            return;
        isCoated = coat != null;
        OwnerVehicle.VehicleAppearanceComp.ChangeVehicleColorGradually(coat == null
            ? [.. OwnerVehicle.Data!.BaseInfo!.ColorList.Select(static color => color / 255)]
            : [.. coat.appendixAssetsKey.Split(',').Select(static hex => Color.TryParse(hex, out var color) ? new Vector3(color.R, color.G, color.B) : Vector3.One)],
            Painting);
    }
}

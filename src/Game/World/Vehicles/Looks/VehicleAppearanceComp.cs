using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// Paint, levels of detail, and the state of the parts: what the server says of them, and what this client has seen break.
public sealed class VehicleAppearanceComp : VehicleComp
{
    /// Metres up to which all parts are shown of a vehicle that somebody uses, and of one that is damaged.
    const float UsedUntil = 27, DamagedUntil = 65;

    /// Entries of the palettes: two of paint, then the lamps. What is shown afar has one of paint, one for the rear lamps, one for those
    /// ahead.
    const int NearColors = 7, FarColors = 3;

    readonly List<VehiclePartProto> reports = [];
    readonly Dictionary<ConfigEnum.VehiclePartsTypes, VehiclePartData> known = [];
    readonly Color32[] near = new Color32[NearColors], far = new Color32[FarColors];
    readonly Color[] paint = [Color.White, Color.White], faded = new Color[2], fadeGoal = new Color[2];
    LevelGroup? levels;
    float fadeSeconds, fadeTime;
    uint shownVersion;
    float shadowAhead;

    /// Parts that hang loose or are missing, and dents.
    public bool IsDamaged { get; set; }

    /// Slots of what is near: two of paint, then the lamps.
    internal Color32[] Palette => near;

    bool HasPaint => OwnerVehicle.VehiclePrefabConfig.BodyColorrRenderers.Length > 0;

    /// Colours beyond the second are ignored.
    public void InitVehicleTestColor(List<Color> colors)
    {
        for (var i = 0; i < Math.Min(colors.Count, paint.Length); i++)
            paint[i] = colors[i];
        ShowPaint(paint);
    }

    /// From how it looks now.
    public void ChangeVehicleColorGradually(List<Vector3> colors, float duration)
    {
        if (!HasPaint || colors.Count == 0)
            return;
        for (var i = 0; i < fadeGoal.Length; i++)
        {
            faded[i] = paint[i];
            fadeGoal[i] = i < colors.Count ? new Color(colors[i].X, colors[i].Y, colors[i].Z) : paint[i];
        }
        (fadeTime, fadeSeconds) = (0, Math.Max(duration, 0.001f));
    }

    /// A lamp's glass. Afar the left one stands for both.
    internal void ShowLamp(int slot, Color32 color)
    {
        near[slot - 1] = color;
        if (slot == VehicleLight.RearSlot)
            far[1] = color;
        else if (slot == VehicleLight.FrontSlot)
            far[2] = color;
    }

    public void OnUpdate()
    {
        if (PlayerManager.PlayerTransform is null)
            return;
        Fade();
        ShowLevel();
        PlaceShadow();
        if (reports.Count > 0 && !OwnerVehicle.VehicleNetTransformComp.IsProxy())
            SendReqToServerOnStatusChange();
    }

    /// Strength of the parts. What drops out of the list keeps its last value.
    public void SetPartStrengthByNetData(VehicleData data, bool isInit)
    {
        if (data.VehicleStatus?.DetachablePartsList is not { Count: > 0 } list)
            return;
        foreach (var part in list)
            if (ConfigLoader.VehiclePartMap.TryGetValue(part.CfgId, out var row))
                known[row.vehiclePartType] = part;
            else
                MLog.Error?.Log(LogModule.Vehicle
                    + $"VehicleAppearanceComp Invalid DetachablePart CfgId: {part.CfgId} @请检查 VehiclePart 配置或服务端数据");
        var setup = OwnerVehicle.VehiclePrefabConfig;
        foreach (var part in setup.detachableParts)
            if (Take(part, isInit))
                part.CheckJoint(isInit);
        foreach (var lamp in setup.lights)
            if (Take(lamp, isInit))
                lamp.CheckStrength();
        foreach (var door in setup.doors)
            if (Take(door, isInit))
                door.CheckStrength(isInit);
    }

    /// For the server, which hears it from whoever moves the vehicle.
    public void UpdateDetachablePartsStatus(int partId, int status)
    {
        if (partId != -1)
            reports.Add(new VehiclePartProto { CfgId = partId, NowHp = status });
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        var setup = OwnerVehicle.VehiclePrefabConfig;
        near.AsSpan().Fill(new Color32(255, 255, 255));
        far.AsSpan().Fill(new Color32(255, 255, 255));
        // Their rows in the table, until the server says otherwise.
        foreach (var part in (IEnumerable<BaseBreakableVehiclePart>)[.. setup.detachableParts, .. setup.lights, .. setup.doors])
            if (part.detachablePartId == -1 && ConfigLoader.VehiclePartMap.Values.FirstOrDefault(row => row.vehiclePartType ==
                part.partType) is { } own)
                part.detachablePartId = own.id;
        if (setup.contactShadow is { } shadow && setup.wheels.Length > 0)
            shadowAhead = shadow.Transform.LocalPosition.Z - setup.wheels.Average(static wheel => wheel.Transform.LocalPosition.Z);
        if (setup.BodyLods.Length == 0)
            return;
        levels = OwnerVehicle.Object.GetOrAdd<LevelGroup>();
        foreach (var level in setup.BodyLods)
        {
            levels.Add(level.until, level.renderers);
            foreach (var renderer in level.renderers)
                renderer.Palette = ReferenceEquals(level, setup.BodyLods[0]) ? near : far;
        }
    }

    protected override void OnClear()
    {
        reports.Clear();
        known.Clear();
        base.OnClear();
    }

    bool Take(BaseBreakableVehiclePart part, bool isInit)
    {
        if (!known.TryGetValue(part.partType, out var state))
            return false;
        if (isInit)
            part.detachablePartId = state.CfgId;
        part.SetStatus(state.NowHp);
        return true;
    }

    void Fade()
    {
        if (fadeSeconds == 0)
            return;
        fadeTime = Math.Min(fadeTime + Time.Delta, fadeSeconds);
        var share = fadeTime / fadeSeconds;
        for (var i = 0; i < paint.Length; i++)
            paint[i] = Color.Lerp(faded[i], fadeGoal[i], share);
        ShowPaint(paint);
        if (share >= 1)
            fadeSeconds = 0;
    }

    void ShowPaint(Color[] colors)
    {
        near[0] = far[0] = ToBytes(colors[0]);
        near[1] = ToBytes(colors[1]);
    }

    static Color32 ToBytes(Color color) => new((byte)(color.R * 255 + 0.5f), (byte)(color.G * 255 + 0.5f), (byte)(color.B * 255 + 0.5f));

    void ShowLevel()
    {
        if (levels != null)
            levels.FirstUntil = IsDamaged ? DamagedUntil : IsUsed() ? UsedUntil : 0;
    }

    bool IsUsed()
    {
        foreach (var seat in OwnerVehicle.seats)
            if (seat.seatStatus != SeatStatus.Empty)
                return true;
        foreach (var door in OwnerVehicle.VehiclePrefabConfig.doors)
            if (door.Alive() is { IsEnabled: true })
                return true;
        return false;
    }

    /// It lies where the wheels stand, and goes when none of them does.
    void PlaceShadow()
    {
        var setup = OwnerVehicle.VehiclePrefabConfig;
        if (setup.contactShadow.Alive() is not { } shadow || shownVersion == OwnerVehicle.Transform.Version + 1)
            return;
        shownVersion = OwnerVehicle.Transform.Version + 1;
        if (setup.wheels.Length < 4)
        {
            DropShadow(shadow);
            return;
        }
        shadow.IsEnabled = !OwnerVehicle.VehicleEngineComp.engineRunning || !OwnerVehicle.VehicleEngineComp.IsAllWheelUnGrounded();
        var up = OwnerVehicle.Transform.Up;
        var (frontLeft, frontRight, rearLeft, rearRight) = (Foot(0), Foot(1), Foot(2), Foot(3));
        var forward = Vector3.Normalize(frontLeft + frontRight - rearLeft - rearRight);
        var across = frontRight + rearRight - frontLeft - rearLeft;
        shadow.Transform.SetPose((frontLeft + frontRight + rearLeft + rearRight) / 4 + forward * shadowAhead,
            Angles.Looking(forward, Vector3.Cross(forward, across)));

        Vector3 Foot(int wheel) => setup.wheels[wheel].Alive() is { wheelModel: { } model } own
            ? model.Position - up * own.wheelCollider.Radius : OwnerVehicle.Transform.Position;
    }

    /// Without four wheels it lies on the ground below, as long as that is near.
    void DropShadow(MeshRenderer shadow)
    {
        const float above = 0.5f, below = 1.2f, lift = 0.01f;
        var vehicle = OwnerVehicle.Transform;
        shadow.IsEnabled = Engine.Physics.PhysicsWorld.Ray(vehicle.Position + Vector3.UnitY * above, -Vector3.UnitY, out var ground,
            above + below, VehicleManager.GroundLayers, Engine.Physics.TriggerRule.Ignore, OwnerVehicle.rb);
        if (shadow.IsEnabled)
            shadow.Transform.SetPose(ground.Point + ground.Normal * lift,
                Angles.Looking(vehicle.Forward - ground.Normal * Vector3.Dot(vehicle.Forward, ground.Normal), ground.Normal));
    }

    void SendReqToServerOnStatusChange()
    {
        var request = new ChangeDetachablePartsStatusReq { VehicleEntity = OwnerVehicle.NetId };
        foreach (var report in reports)
            request.PartList.Add(report);
        NetCmd.ChangeDetachablePartsStatus(request).Forget();
        reports.Clear();
    }
}

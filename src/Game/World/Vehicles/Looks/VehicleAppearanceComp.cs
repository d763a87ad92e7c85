using Engine.Drawing;
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// <summary>Controls a vehicle's paint, levels of detail and breakable parts.</summary>
public sealed class VehicleAppearanceComp : VehicleComp
{
    /// <summary>Distance in metres up to which a vehicle in use is shown with all parts.</summary>
    const float UsedUntil = 27;

    /// <summary>Distance in metres up to which a damaged vehicle is shown with all parts.</summary>
    const float DamagedUntil = 65;

    /// <summary>Size of the palette for distant models: the body, rear lamps, front lamps, the roof, and a roof that is light.</summary>
    const int FarColors = 5;

    readonly List<VehiclePartProto> reports = [];
    readonly Dictionary<ConfigEnum.VehiclePartsTypes, VehiclePartData> known = [];
    readonly Color32[] near = new Color32[VehiclePaint.Slots], far = new Color32[FarColors];
    VehiclePaint paint = VehiclePaint.None, faded, fadeGoal;
    LevelGroup? levels;
    float fadeSeconds, fadeTime;
    uint shownVersion;
    float shadowAhead;

    /// <summary>True if the vehicle has dents, or parts that are loose or missing.</summary>
    public bool IsDamaged { get; set; }

    /// <summary>Colours of the detailed model.</summary>
    internal Color32[] Palette => near;

    bool HasPaint => OwnerVehicle.VehiclePrefabConfig.BodyColorrRenderers.Length > 0;

    /// <summary>Sets the paint. Only the first two colours are used.</summary>
    public void InitVehicleTestColor(List<Color> colors)
    {
        if (colors.Count > 0)
            paint = VehiclePaint.Of(colors);
        ShowPaint();
    }

    /// <summary>Fades from the current paint to new colours, or to that of an unpainted vehicle if there are none.</summary>
    public void ChangeVehicleColorGradually(List<Vector3> colors, float duration)
    {
        if (!HasPaint)
            return;
        faded = paint;
        fadeGoal = VehiclePaint.Of([.. colors.Select(static color => new Color(color.X, color.Y, color.Z))]);
        (fadeTime, fadeSeconds) = (0, Math.Max(duration, 0.001f));
    }

    /// <summary>Sets the colour of a lamp's glass. On distant models, the left lamp's colour is used for both.</summary>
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

    /// <summary>Updates the parts from the server's record. Parts missing in the record keep their last strength.</summary>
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

    /// <summary>Queues a part's new strength for the server. Sent by the client that moves the vehicle.</summary>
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
        // The parts use their rows in the table until the server's record arrives.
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
        paint = VehiclePaint.Lerp(faded, fadeGoal, share);
        ShowPaint();
        if (share >= 1)
            fadeSeconds = 0;
    }

    void ShowPaint()
    {
        paint.WriteTo(near);
        (far[0], far[3], far[4]) = (VehiclePaint.ToBytes(paint.Body), VehiclePaint.ToBytes(paint.Roof), VehiclePaint.ToBytes(paint.Light));
    }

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

    /// <summary>Places the shadow below the wheels. It disappears when no wheel touches the ground.</summary>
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

    /// <summary>Places the shadow of vehicles without four wheels on the ground below, if that is near.</summary>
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

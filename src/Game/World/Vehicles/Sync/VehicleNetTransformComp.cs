using Engine.Physics;
using Veyra.Protocol;

namespace Veyra.World.Vehicles;

/// <summary>Sends the vehicle's position if this client moves it; otherwise follows the server's record.</summary>
public sealed class VehicleNetTransformComp : VehicleComp, IUpdate, IFixedUpdate
{
    /// <summary>Seconds between two reports while the player drives.</summary>
    const double DriveInterval = 1 / 30d;

    /// <summary>Seconds between two reports of a vehicle without a driver.</summary>
    const double CorrectInterval = 0.1;

    /// <summary>Distance in metres to the record above which the vehicle is moved there at once.</summary>
    const float Jump = 20;

    /// <summary>Seconds in which the rotation approaches the record, to smooth out irregular reports.</summary>
    const float Turning = 0.1f;

    /// <summary>Smallest change that is sent, in metres or degrees.</summary>
    const float Noticeable = 0.005f;

    /// <summary>Distance in metres from the player within which a standing vehicle can be pushed.</summary>
    const float Pushable = 25;

    /// <summary>People don't stop a vehicle that the player drives.</summary>
    static readonly int people = Layers.Mask("Ped", "Npc");

    static readonly int walls = Layers.Mask("Default", "Bridges", "SmallBuildings");

    readonly DriveVehicleReq request = new()
    {
        Position = new(), Rotate = new(), Speed = new(), Input = new(),
    };

    VehicleNetMarkFSM authority = null!;
    CarMarker marker = null!;
    (Vector3 Position, Vector3 Angles, VehicleInputs Inputs) told;
    double toldAt, lastFrame, heard;
    Reckoning reckoning;

    /// <summary>Target pose for the end of the physics step that began at <see cref="steppedAt"/>.</summary>
    (Vector3 Place, System.Numerics.Quaternion Turn) goal;
    double steppedAt = -1;
    bool follows;

    public VehicleNetMarkerState MarkerState => authority.State;

    /// <summary>True for a wreck that this client moved when it was destroyed.</summary>
    public bool CarriesWreck => MarkerState == VehicleNetMarkerState.None && !follows && OwnerVehicle.VehicleStatusComp.IsDead;

    public bool IsProxy() =>
        MarkerState is VehicleNetMarkerState.Ped or VehicleNetMarkerState.RemoteNpc or VehicleNetMarkerState.RemoteNoDriver;

    void IUpdate.OnUpdate(float dt)
    {
        lastFrame = Time.Now;
        if (OwnerVehicle.IsFake || OwnerVehicle.ExternalDisableNetTransform)
            return;
        var wasPiloted = MarkerState == VehicleNetMarkerState.Player;
        authority.Update(dt);
        // The client that moved a wreck last continues until it lies still or has sunk.
        if (MarkerState != VehicleNetMarkerState.None)
            follows = IsProxy();
        else
            follows |= OwnerVehicle.VehicleStatusComp.WasFoundDead;
        LetGo(!follows && !IsLeftAlone());
        // An aeroplane that appears in the air with its pilot would fall without its speed.
        if (!wasPiloted && MarkerState == VehicleNetMarkerState.Player && OwnerVehicle.Kind.Flies)
            OwnerVehicle.rb.Velocity = OwnerVehicle.Data?.VehicleStatus?.Speed ?? default;
        OwnerVehicle.rb.ExcludedLayers = MarkerState == VehicleNetMarkerState.Player ? people : 0;
        if (follows)
            TakeInputs();
        else if (IsRefused(out var place))
        {
            OwnerVehicle.rb.Velocity = OwnerVehicle.rb.AngularVelocity = default;
            OwnerVehicle.Transform.SetPose(place.Position, Angles.ToRotation(place.EulerAngle));
        }
        else if (MarkerState == VehicleNetMarkerState.Player && OwnerVehicle.Driver is { EntityType: EntityType.Player })
            Upload();
        else if (MarkerState != VehicleNetMarkerState.None || CarriesWreck)
            Correct();
    }

    /// <summary>Moves the vehicle by one physics step.</summary>
    void IFixedUpdate.OnFixedUpdate() => Follow();

    /// <summary>Calculates the target pose once per step. A trailer may call this before the vehicle's own update.</summary>
    void Follow()
    {
        if (steppedAt == Time.Now)
            return;
        steppedAt = Time.Now;
        var body = OwnerVehicle.rb;
        if (!follows || OwnerVehicle.Data is not { Transform: { } told } data)
        {
            marker.ForgetReports();
            reckoning.StandAt(body.Position);
            goal = (body.Position, body.Rotation);
            return;
        }
        var age = DataManager.Interpolation.AgeOf(data.PlacedAt, HeartBeatManager.RoundTrip) + Time.Now - lastFrame + Time.StepLength;
        var turn = Angles.ToRotation(told.EulerAngle);
        var speed = data.VehicleStatus?.Speed ?? default;
        reckoning.Hear(told.Position, speed, data.PlacedAt);
        marker.Report(told.Position, turn, speed, data.PlacedAt);
        if (!reckoning.Step(FreeWay(told.Position, reckoning.WaySince(age)), Time.Now, Time.StepLength))
        {
            goal = (reckoning.Place, turn);
            OwnerVehicle.Transform.SetPose(reckoning.Place, turn);
            return;
        }
        var share = 1 - MathF.Exp(-Time.StepLength / Turning);
        goal = (FindHitch() ?? reckoning.Place, System.Numerics.Quaternion.Slerp(body.Rotation, turn, share));
        if (Vector3.Distance(body.Position, goal.Place) > Noticeable
            || MathF.Abs(System.Numerics.Quaternion.Dot(body.Rotation, turn)) < 0.99999f)
            body.MoveTo(goal.Place, goal.Turn);
    }

    /// <summary>
    /// Returns the position of a trailer behind another player's vehicle, because their records don't match exactly. Null if it isn't
    /// attached.
    /// </summary>
    Vector3? FindHitch()
    {
        if ((OwnerVehicle.VehicleEngineComp.CurrentVehicleControl as TrailerControl)?.FindPuller()
            is not { VehicleNetTransformComp: { } puller } truck)
            return null;
        puller.Follow();
        return puller.goal.Place + Vector3.Transform(truck.VehiclePrefabConfig.Hitch!.LocalPosition, puller.goal.Turn);
    }

    /// <summary>
    /// Moves another client's vehicle after a collision with the local player's, until that client reports the collision itself.
    /// </summary>
    public void Push(Vector3 change)
    {
        if (follows)
            reckoning.Push(change, Time.Now + HeartBeatManager.RoundTrip + 2 * DataManager.Interpolation.ServerSendInterval);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        base.OnAdd(owner);
        authority = new VehicleNetMarkFSM(OwnerVehicle);
        marker = OwnerVehicle.Object.Get<CarMarker>()!;
        marker.ForgetReports();
        told = (OwnerVehicle.Transform.Position, OwnerVehicle.Transform.WorldAngles, default);
        reckoning.StandAt(OwnerVehicle.Transform.Position);
        follows = false;
    }

    /// <summary>Switches the physics on or off. Standing vehicles sleep at once.</summary>
    void LetGo(bool isFree)
    {
        var body = OwnerVehicle.rb;
        var wasFree = !body.IsKinematic;
        body.IsKinematic = !isFree;
        if (isFree && !wasFree && OwnerVehicle.Driver == null && OwnerVehicle.speed < Noticeable)
            body.Sleep();
    }

    /// <summary>Returns true if no player is near enough to push the vehicle. The ground below may not have loaded.</summary>
    bool IsLeftAlone() => MarkerState == VehicleNetMarkerState.LocalNoDriver && OwnerVehicle.speed < 1
        && (PlayerManager.PlayerTransform is not { } player
            || Vector3.DistanceSquared(player.Position, OwnerVehicle.Transform.Position) > Pushable * Pushable);

    /// <summary>Shortens a predicted movement so that it doesn't lead into a wall.</summary>
    static Vector3 FreeWay(Vector3 from, Vector3 way)
    {
        const float slow = 1, halfLength = 2;
        if (way.Length() is not (> slow and var length))
            return way;
        return PhysicsWorld.Ray(from + Vector3.UnitY, way, out var hit, length + halfLength, walls, TriggerRule.Ignore)
            ? way * (Math.Max(hit.Distance - halfLength, 0) / length) : way;
    }

    /// <summary>
    /// Returns true if the server has rejected the reported positions. A vehicle without a driver is put back at once. A driven one may go
    /// on until the server's record is far behind, since the server accepts later positions after an interruption.
    /// </summary>
    bool IsRefused(out TransformSnapShotData place)
    {
        const float late = 1.5f;
        place = OwnerVehicle.Data?.Transform!;
        if (place == null || OwnerVehicle.Data!.PlacedAt == heard)
            return false;
        heard = OwnerVehicle.Data.PlacedAt;
        return OwnerVehicle.Data.IsPutBack && MarkerState is VehicleNetMarkerState.LocalNoDriver or VehicleNetMarkerState.None
            || Vector3.Distance(place.Position, OwnerVehicle.rb.Position) > Jump + late * OwnerVehicle.rb.Velocity.Length();
    }

    void TakeInputs()
    {
        ref var inputs = ref OwnerVehicle.VehicleInputsComp.NetProxyInputs;
        if (OwnerVehicle.Driver == null || OwnerVehicle.Data?.VehicleInput is not { } input)
        {
            inputs = default;
            return;
        }
        inputs.throttleInput = input.ThrottleInput;
        inputs.brakeInput = input.BrakeInput;
        inputs.steerInput = input.SteerInput;
        inputs.handbrakeInput = input.HandbrakeInput;
        (inputs.pitchInput, inputs.yawInput, inputs.rollInput) = (input.PitchInput, input.YawInput, input.RollInput);
    }

    void Upload()
    {
        var inputs = OwnerVehicle.VehicleInputsComp.PlayerRealInputs;
        if (!IsDue(DriveInterval) && inputs.Equals(told.Inputs) || !NetManager.IsConnected)
            return;
        if (!HasMoved() && inputs.Equals(told.Inputs))
            return;
        Remember(inputs);
        Set(request.Position!, told.Position);
        Set(request.Rotate!, told.Angles);
        Set(request.Speed!, OwnerVehicle.rb.Velocity);
        if (OwnerVehicle.VehicleEngineComp.CurrentVehicleControl is MotorcycleControl bike)
        {
            Set(request.Rotator ??= new(), bike.GetVehicleRotator().WorldAngles);
            Set(request.LeanAngle ??= new(), bike.LeanAngle);
        }
        var input = request.Input!;
        (input.ThrottleInput, input.BrakeInput, input.SteerInput) = (inputs.throttleInput, inputs.brakeInput, inputs.steerInput);
        (input.HandbrakeInput, input.ClutchInput, input.BoostInput) = (inputs.handbrakeInput, inputs.clutchInput, inputs.boostInput);
        (input.PitchInput, input.YawInput, input.RollInput) = (inputs.pitchInput, inputs.yawInput, inputs.rollInput);
        NetCmd.DriveVehicle(request);
    }

    void Correct()
    {
        if (!IsDue(MarkerState == VehicleNetMarkerState.LocalNpc ? DriveInterval : CorrectInterval) || !HasMoved())
            return;
        Remember(default);
        VehicleManager.VehicleRPC.Correct(OwnerVehicle.NetId, told.Position, told.Angles, OwnerVehicle.rb.Velocity,
            OwnerVehicle.VehicleEngineComp.CurrentVehicleControl as MotorcycleControl);
    }

    bool IsDue(double interval) => Time.UnscaledNow - toldAt >= interval;

    bool HasMoved() => Vector3.DistanceSquared(OwnerVehicle.Transform.Position, told.Position) > Noticeable * Noticeable
        || Vector3.DistanceSquared(OwnerVehicle.Transform.WorldAngles, told.Angles) > 0.01f;

    void Remember(in VehicleInputs inputs)
    {
        told = (OwnerVehicle.Transform.Position, OwnerVehicle.Transform.WorldAngles, inputs);
        toldAt = Time.UnscaledNow;
    }

    internal static void Set(Protocol.Vector3 message, Vector3 value) => (message.X, message.Y, message.Z) = (value.X, value.Y, value.Z);
}

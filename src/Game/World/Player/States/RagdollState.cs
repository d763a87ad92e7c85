using Engine.Animation;
using Engine.Physics;
using Veyra.Base.Authored;
using Key = Veyra.Config.ConfigEnum.TransitionKey;

namespace Veyra.World.Player;

/// <summary>The player is thrown to the ground as a ragdoll, and gets up after coming to rest.</summary>
public class RagdollState : PlayerStateBase
{
    const string RagdollConfigPath = "Config/CharacterCustomizeConfig/RagdollColliderData.asset";
    const string RagdollConfigPathFemale = "Config/CharacterCustomizeConfig/RagdollColliderData_Female.asset";

    /// <summary>Seconds after which the player gets up, even without having come to rest.</summary>
    const float MaxRagdollTime = 60;

    /// <summary>Average speed in metres per second below which the body has come to rest.</summary>
    const float MinVelocityThreshold = 0.1f;

    /// <summary>Seconds after which getting up ends, even if its animation doesn't.</summary>
    const float LongestGetUp = 4;

    /// <summary>Seconds at the start in which the player can't count as resting.</summary>
    const float ShortestTime = 0.3f;

    /// <summary>
    /// Factor that converts the speed in kilometres per hour at which the player fell, and <see cref="LaunchHeight"/>, into the launch
    /// velocity in metres per second.
    /// </summary>
    const float LaunchShare = 0.12f;

    const float LaunchHeight = 60;

    /// <summary>Rotation at the launch in radians per second; positive if the head goes first.</summary>
    protected virtual float Tumble => 3.5f;

    readonly FastFsm<SubState, SubStateTrigger> subFsm = new();
    readonly RagdollBody body = new();
    RagdollColliderConfig? ragdollColliderConfig;
    FullBodyIk? ik;
    Ragdoll? ragdollUtility;
    Transform ragdollRoot = null!, ragdollRootParent = null!;
    float ragdollTime;

    public enum SubState { Ragdolling, GetUp }

    public enum SubStateTrigger { GetUp }

    /// <summary>Speed in kilometres per hour at which the player was thrown off a vehicle. Set before entering the state.</summary>
    public float FellOffCarSpeed { get; set; } = 40;

    /// <summary>Launch velocity in metres per second; replaces <see cref="FellOffCarSpeed"/> for one fall.</summary>
    public Vector3? Flight { get; set; }

    public bool IsFlying => subFsm.IsStarted && subFsm.CurrentState == SubState.Ragdolling;

    public override int GetSubStateId() => subFsm.IsStarted ? (int)subFsm.CurrentState : 0;

    public override void OnInit()
    {
        subFsm.Configure(SubState.Ragdolling).OnEnter(EnterRagdolling).OnUpdate(UpdateRagdolling)
            .Permit(SubState.GetUp, SubStateTrigger.GetUp);
        subFsm.Configure(SubState.GetUp).OnEnter(EnterGetUp).OnUpdate(UpdateGetUp);
        ik = Owner.Object.GetInChildren<FullBodyIk>(true);
        ragdollRoot = ik?.Transform ?? Owner.Transform;
        ragdollRootParent = ragdollRoot.Parent ?? Owner.Transform;
        LoadRagdollColliderConfig().Forget();
    }

    public override bool LeavesHandsFree => false;

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        Input.SetCanOpenPhone(false);
        InputManager.EnterMode<DisableAllMode>();
        Owner.Capsule.IsEnabled = false;
        var launch = Flight ?? (Owner.Transform.Forward * FellOffCarSpeed + Vector3.UnitY * LaunchHeight) * LaunchShare;
        Flight = null;
        if (ik != null && ragdollColliderConfig != null)
            body.Build(ragdollRoot, ik.Bones, ragdollColliderConfig, "Player");
        ragdollUtility = Owner.Object.Add<Ragdoll>();
        ragdollUtility.Model = ragdollRoot;
        ragdollUtility.Enable(launch, Vector3.Cross(Vector3.UnitY, Flat(launch)) * Tumble);
        ragdollRoot.SetParent(null);
        subFsm.Start(SubState.Ragdolling);
        EventManager.SendEvent(PlayerEvents.PlayerEnterRagdoll);
    }

    public override void OnUpdate(float deltaTime) => subFsm.Update(deltaTime);

    /// <summary>The capsule follows the ragdoll, so the motor doesn't move it.</summary>
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity = default;

    public override void OnExit()
    {
        base.OnExit();
        ragdollUtility.Alive()?.DestroyNow();
        ragdollUtility = null;
        PutModelBack();
        body.TakeDown();
        Owner.Capsule.IsEnabled = true;
        Animation.SetTransitionEndEvent(Key.GetUpFront, null);
        Animation.SetTransitionEndEvent(Key.GetUpBack, null);
        InputManager.ExitMode<DisableAllMode>();
        EventManager.SendEvent(PlayerEvents.ForceExitVehicle);
    }

    Transform Pelvis => ik?.Bones.Hips ?? ragdollRoot;

    async Task LoadRagdollColliderConfig() =>
        ragdollColliderConfig = await LoaderManager.LoadAssetAsync<RagdollColliderConfig>(Owner.Data?.Gender == 1 ? RagdollConfigPath
            : RagdollConfigPathFemale);

    void EnterRagdolling()
    {
        ragdollTime = 0;
        Owner.Motor.ForceUnground(ShortestTime);
    }

    void UpdateRagdolling(float deltaTime)
    {
        ragdollTime += deltaTime;
        Owner.Motor.SetPosition(Pelvis.Position - Vector3.UnitY);
        if (ragdollTime < ShortestTime)
            return;
        if (IsInWater)
            States.ChangeState<SwimmingState>();
        else if (body.MeanSpeed() < MinVelocityThreshold || ragdollTime >= MaxRagdollTime)
            subFsm.Fire(SubStateTrigger.GetUp);
    }

    /// <summary>Places the player on the ground in the direction of the lying body, so that the animation starts there.</summary>
    void EnterGetUp()
    {
        ragdollTime = 0;
        var place = Pelvis.Position;
        var turn = Pelvis.Rotation;
        var liesOnFace = Vector3.Transform(Vector3.UnitZ, turn).Y < 0;
        var toHead = Flat(Vector3.Transform(Vector3.UnitY, turn));
        var ground = PhysicsWorld.Ray(place + Vector3.UnitY * 0.5f, -Vector3.UnitY, out var hit, 3, mask, TriggerRule.Ignore) ? hit.Point
            : place;
        Owner.Motor.SetPositionAndRotation(ground,
            Angles.Looking(toHead == default ? Owner.Transform.Forward : liesOnFace ? toHead : -toHead, Vector3.UnitY));
        PutModelBack();
        Pelvis.SetPose(place, turn);
        ragdollUtility.Alive()?.Disable();
        // Stops the animations from before the fall.
        Animation.Stop(AnimLayers.Base);
        var key = liesOnFace ? Key.GetUpFront : Key.GetUpBack;
        if (Animation.Play(key) == null)
        {
            States.ChangeState<MoveState>();
            return;
        }
        Animation.SetNormalizedTime(key, 0);
        Animation.SetTransitionEndEvent(key, OnGetUpEnd);
    }

    void UpdateGetUp(float deltaTime)
    {
        if ((ragdollTime += deltaTime) > LongestGetUp)
            OnGetUpEnd();
    }

    void OnGetUpEnd()
    {
        if (States.CurrentState == this)
            States.ChangeState<MoveState>();
    }

    void PutModelBack()
    {
        if (ragdollRoot.Alive() is not { } model || ReferenceEquals(model.Parent, ragdollRootParent))
            return;
        model.SetParent(ragdollRootParent, keepWorldPose: false);
        model.SetLocalPose(Vector3.Zero, System.Numerics.Quaternion.Identity);
    }
}

/*
 * Throws the player off with a launch speed, lets his limbs tumble under physics, and stands him
 * up where he comes to rest. Entering builds bodies on the bones, enables the Ragdoll and takes
 * the model out of the player's hierarchy; the motor then follows the pelvis. The sub-states lead
 * from Ragdolling to GetUp, which puts the model back and plays a clip by the side he lies on. The
 * end of that clip leads to MoveState. OnExit undoes what is left, since he can also leave early,
 * for instance into water.
 */
using Engine;
using Engine.Animation;
using Engine.Physics;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Key = Veyra.Gameplay.Config.ConfigEnum.TransitionKey;

namespace Veyra.Gameplay.Modules.BigWorld.PlayerFsm;

/// Thrown off, he tumbles as his limbs will, lies until he is at rest, and gets up.
[StandIn("the vehicle that throws him off, and weapons")]
public sealed class RagdollState : PlayerStateBase
{
    const string RagdollConfigPath = "Config/CharacterCustomizeConfig/RagdollColliderData.asset";
    const string RagdollConfigPath_Female = "Config/CharacterCustomizeConfig/RagdollColliderData_Female.asset";
    const float MAX_RAGDOLL_TIME = 60, MIN_VELOCITY_THRESHOLD = 0.1f;

    /// He isn't at rest in the moment in which he is let go.
    const float ShortestTime = 0.3f;

    /// A push of six times his speed, for a fiftieth of a second.
    const float LaunchShare = 0.12f;

    const float LaunchHeight = 60;

    /// Head over heels, radians a second.
    const float Tumble = 3.5f;

    readonly FastFsm<SubState, SubStateTrigger> _subFsm = new();
    readonly RagdollBody body = new();
    /// <summary>
    /// Null until the load begun in OnInit is done. A fall before that goes on without the bodies
    /// built from it.
    /// </summary>
    RagdollColliderConfig? _ragdollColliderConfig;
    FullBodyIk? _ik;
    Ragdoll? _ragdollUtility;
    Transform _ragdollRoot = null!, _ragdollRootParent = null!;
    float _ragdollTime;

    public enum SubState { Ragdolling, GetUp }

    public enum SubStateTrigger { GetUp }

    public enum ColliderType { Box, Sphere, Capsule, Unknown }

    public enum RagdollPart { Pelvis, Spine, LeftThigh, RightThigh, LeftCalf, RightCalf, LeftUpperArm, RightUpperArm, LeftForearm, RightForearm, Head }

    /// Metres a second along the road. Who throws him off says it first.
    public float FellOffCarSpeed { get; set; } = 40;

    public override int GetSubStateId() => _subFsm.IsStarted ? (int)_subFsm.CurrentState : 0;

    public override void OnInit()
    {
        _subFsm.Configure(SubState.Ragdolling).OnEnter(EnterRagdolling).OnUpdate(UpdateRagdolling).Permit(SubState.GetUp, SubStateTrigger.GetUp);
        _subFsm.Configure(SubState.GetUp).OnEnter(EnterGetUp);
        _ik = Owner.Object.GetInChildren<FullBodyIk>(true);
        _ragdollRoot = _ik?.Transform ?? Owner.Transform;
        // Kept from the start, because OnEnter detaches the model and PutModelBack has to find its
        // place again.
        _ragdollRootParent = _ragdollRoot.Parent ?? Owner.Transform;
        LoadRagdollColliderConfig().Forget();
    }

    public override void OnEnter()
    {
        Animation.SetBodyIKWeight(0);
        States.SetCanOccupyHandsState(false);
        Input.SetCanOpenPhone(false);
        InputManager.EnterMode<DisableAllMode>();
        Owner.Capsule.IsEnabled = false;
        // With the default 40 this is 4.8 metres a second forward and 7.2 up.
        var launch = (Owner.Transform.Forward * FellOffCarSpeed + Vector3.UnitY * LaunchHeight) * LaunchShare;
        if (_ik != null && _ragdollColliderConfig != null)
            body.Build(_ragdollRoot, _ik.Bones, _ragdollColliderConfig);
        _ragdollUtility = Owner.Object.Add<Ragdoll>();
        _ragdollUtility.Model = _ragdollRoot;
        _ragdollUtility.Enable(launch, Owner.Transform.Right * Tumble);
        // Detached, so that moving the motor after the pelvis doesn't drag the tumbling model
        // along with it.
        _ragdollRoot.SetParent(null);
        _subFsm.Start(SubState.Ragdolling);
        EventManager.SendEvent(EventId.PlayerEnterRagdoll);
    }

    public override void OnUpdate(float deltaTime) => _subFsm.Update(deltaTime);

    /// The bodies move him; his capsule only goes along.
    public override void UpdateVelocity(PlayerMoveComp comp, ref Vector3 velocity, float deltaTime) => velocity = default;

    public override void OnExit()
    {
        base.OnExit();
        _ragdollUtility.Alive()?.DestroyNow();
        _ragdollUtility = null;
        // Does nothing if EnterGetUp has put the model back already.
        PutModelBack();
        body.TakeDown();
        Owner.Capsule.IsEnabled = true;
        Animation.SetTransitionEndEvent(Key.GetUpFront, null);
        Animation.SetTransitionEndEvent(Key.GetUpBack, null);
        InputManager.ExitMode<DisableAllMode>();
        EventManager.SendEvent(EventId.ForceExitVehicle);
    }

    Transform Pelvis => _ik?.Bones.Hips ?? _ragdollRoot;

    async Task LoadRagdollColliderConfig() =>
        _ragdollColliderConfig = await LoaderManager.LoadAssetAsync<RagdollColliderConfig>(Owner.Data?.Gender == 1 ? RagdollConfigPath : RagdollConfigPath_Female);

    void EnterRagdolling()
    {
        _ragdollTime = 0;
        Owner.Motor.ForceUnground(ShortestTime);
    }

    void UpdateRagdolling(float deltaTime)
    {
        _ragdollTime += deltaTime;
        // The player's position stays one metre below the pelvis, so whatever reads it, such as
        // the water test, goes by where the body is.
        Owner.Motor.SetPosition(Pelvis.Position - Vector3.UnitY);
        if (_ragdollTime < ShortestTime)
            return;
        // Water comes before rest. On land he gets up once the mean speed is under 0.1, or after
        // 60 seconds even if he still moves.
        if (IsInWater)
            States.ChangeState<SwimmingState>();
        else if (body.MeanSpeed() < MIN_VELOCITY_THRESHOLD || _ragdollTime >= MAX_RAGDOLL_TIME)
            _subFsm.Fire(SubStateTrigger.GetUp);
    }

    /// His feet come to the ground under him, and he faces as he lies, so that the movement begins where he is.
    void EnterGetUp()
    {
        // Read before the motor moves and the model is attached again, since both would shift the
        // pelvis; SetPose then restores it in the world.
        var (place, turn) = (Pelvis.Position, Pelvis.Rotation);
        // The pelvis's Z axis points out of his front, so a downward one means he lies on his
        // face.
        var liesOnFace = Vector3.Transform(Vector3.UnitZ, turn).Y < 0;
        var toHead = Flat(Vector3.Transform(Vector3.UnitY, turn));
        // The ray starts half a metre above the pelvis and is 3 long, so it finds ground down to
        // 2.5 metres below. Without a hit the height of the pelvis serves.
        var ground = PhysicsWorld.Ray(place + Vector3.UnitY * 0.5f, -Vector3.UnitY, out var hit, 3, _mask, TriggerRule.Ignore) ? hit.Point : place;
        // On his face he looks towards his head, on his back away from it. If the pelvis stands
        // upright, no level direction is left, and the old facing stays.
        Owner.Motor.SetPositionAndRotation(ground, Angles.Looking(toHead == default ? Owner.Transform.Forward : liesOnFace ? toHead : -toHead, Vector3.UnitY));
        PutModelBack();
        Pelvis.SetPose(place, turn);
        _ragdollUtility.Alive()?.Disable();
        // Nothing of what he did before he fell.
        Animation.Stop(AnimLayers.Base);
        var key = liesOnFace ? Key.GetUpFront : Key.GetUpBack;
        // Without a clip no end event would come, so he goes to MoveState at once.
        if (Animation.Play(key) == null)
        {
            States.ChangeState<MoveState>();
            return;
        }
        Animation.SetNormalizedTime(key, 0);
        Animation.SetTransitionEndEvent(key, OnGetUpEnd);
    }

    void OnGetUpEnd()
    {
        // Another state may have taken over before the clip ended; then this must not pull him out
        // of it.
        if (States.CurrentState == this)
            States.ChangeState<MoveState>();
    }

    void PutModelBack()
    {
        if (_ragdollRoot.Alive() is not { } model || ReferenceEquals(model.Parent, _ragdollRootParent))
            return;
        model.SetParent(_ragdollRootParent, keepWorldPose: false);
        model.SetLocalPose(Vector3.Zero, System.Numerics.Quaternion.Identity);
    }
}

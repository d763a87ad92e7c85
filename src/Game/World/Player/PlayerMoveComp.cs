using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// Stands between the player's motor and his states.
public sealed class PlayerMoveComp : Comp, IFixedUpdate, ICharacterController
{
    static readonly int people = Layers.Mask("Npc", "Ped");

    public Vector3 Gravity = new(0, -9.81f, 0);

    PlayerController? owner;
    CharacterMotor? motor;
    ICharacterControllable? characterControllable;
    Vector3 customForward;

    /// Any ground, also too steep to stand on. Changes only with physics steps.
    public bool IsGrounded { get; private set; }

    public bool IsJumping { get; set; }

    /// What a state set last.
    public Vector3 Velocity { get; private set; }

    /// Where "forward" leads: along the camera, unless something walks the player to a point.
    public Vector3 MoveForward => customForward.LengthSquared() < 1e-10f ? CameraManager.CameraKit.CameraTrans.Alive()?.Forward
        ?? Vector3.UnitZ : customForward;

    /// <summary>People don't stop the player, who is led to something and can't get round them.</summary>
    internal bool PassesPeople { get; set; }

    public void SetVelocity(Vector3 velocity) => Velocity = velocity;

    /// Who moves the body from now on, and who says where to.
    public void SetCharacterController(CharacterMotor motor)
    {
        motor.IsEnabled = true;
        motor.CharacterController = this;
        this.motor = motor;
    }

    public void SetCharacterFsm(ICharacterControllable controllable) => characterControllable = controllable;

    public void SetCustomForward(Vector3 forward) => customForward = forward;

    /// Off, he stays where he is put: seats, interactions.
    public void SetMotorActive(bool active)
    {
        motor?.SetCapsuleCollisionsActivation(active);
        motor?.SetGroundSolvingActivation(active);
        motor?.SetMovementCollisionsSolvingActivation(active);
    }

    /// The direction on the ground in which a stick points, of length 1 or 0.
    public Vector3 ToWorld(Vector2 stick)
    {
        var forward = MoveForward;
        var direction = new Vector3(forward.X * stick.Y + forward.Z * stick.X, 0, forward.Z * stick.Y - forward.X * stick.X);
        return direction.Length() < 1e-5f ? default : Vector3.Normalize(direction);
    }

    public void OnFixedUpdate() => IsGrounded = motor.Alive()?.GroundingStatus.FoundAnyGround ?? false;

    void ICharacterController.UpdateRotation(ref Quaternion rotation, float deltaTime) =>
        characterControllable?.UpdateRotation(this, ref rotation, deltaTime);

    void ICharacterController.UpdateVelocity(ref Vector3 velocity, float deltaTime) =>
        characterControllable?.UpdateVelocity(this, ref velocity, deltaTime);

    void ICharacterController.AfterCharacterUpdate(float deltaTime) => characterControllable?.AfterCharacterUpdate(this, deltaTime);

    /// A car at speed doesn't push him along: its driver's game says whether it hits him, and he falls.
    bool ICharacterController.IsColliderValidForCollisions(Collider collider) =>
        !(PassesPeople && (people & 1 << collider.Object.Layer) != 0)
        && (collider.Body?.Get<Vehicle>() is not { seats: [{ User: PedController }, ..] } vehicle || !VehicleCollisionHandlerComp.KnocksOver(vehicle.speed));

    void ICharacterController.OnLanded(float drop) => owner?.FallDamageComp.Land(drop);

    protected override void OnAdd(ICompOwner owner)
    {
        var player = this.owner = (PlayerController)owner;
        SetCharacterController(player.Motor);
        SetCharacterFsm(player.FsmComp);
    }

    protected override void OnClear()
    {
        IsGrounded = false;
        IsJumping = PassesPeople = false;
        Velocity = default;
        customForward = default;
        owner = null;
        motor = null;
        characterControllable = null;
    }
}

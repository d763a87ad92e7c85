using System.Numerics;
using Engine.Physics;

namespace Veyra.World.Player;

/// <summary>Connects the player's motor with the current state.</summary>
public sealed class PlayerMoveComp : Comp, IFixedUpdate, ICharacterController
{
    static readonly int people = Layers.Mask("Npc", "Ped");

    public Vector3 Gravity = new(0, -9.81f, 0);

    PlayerController? owner;
    CharacterMotor? motor;
    ICharacterControllable? characterControllable;
    Vector3 customForward;

    /// <summary>True on any ground, even if it is too steep to stand on. Updated with each physics step.</summary>
    public bool IsGrounded { get; private set; }

    public bool IsJumping { get; set; }

    /// <summary>The velocity that a state has set last.</summary>
    public Vector3 Velocity { get; private set; }

    /// <summary>Direction that counts as forward for the movement input: the camera's, unless the player is led to a point.</summary>
    public Vector3 MoveForward => customForward.LengthSquared() < 1e-10f ? CameraManager.CameraKit.CameraTrans.Alive()?.Forward
        ?? Vector3.UnitZ : customForward;

    /// <summary>True while the player can pass through people, when led to an object in a crowd.</summary>
    internal bool PassesPeople { get; set; }

    public void SetVelocity(Vector3 velocity) => Velocity = velocity;

    /// <summary>Sets the motor that moves the body.</summary>
    public void SetCharacterController(CharacterMotor motor)
    {
        motor.IsEnabled = true;
        motor.CharacterController = this;
        this.motor = motor;
    }

    public void SetCharacterFsm(ICharacterControllable controllable) => characterControllable = controllable;

    public void SetCustomForward(Vector3 forward) => customForward = forward;

    /// <summary>Disables the motor's collisions and ground detection, for example on a seat.</summary>
    public void SetMotorActive(bool active)
    {
        motor?.SetCapsuleCollisionsActivation(active);
        motor?.SetGroundSolvingActivation(active);
        motor?.SetMovementCollisionsSolvingActivation(active);
    }

    /// <summary>Converts a stick's direction into a horizontal world direction, of length 1 or 0.</summary>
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

    /// <summary>
    /// Ignores fast cars of other players, so that they don't push the player along. The driver's client reports the collision instead.
    /// </summary>
    bool ICharacterController.IsColliderValidForCollisions(Collider collider) =>
        !(PassesPeople && (people & 1 << collider.Object.Layer) != 0)
        && (collider.Body?.Get<Vehicle>() is not { seats: [{ User: PedController }, ..] } vehicle
            || !VehicleCollisionHandlerComp.KnocksOver(vehicle.speed));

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

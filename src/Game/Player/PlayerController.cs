/*
 * Sets up the local player as a group of components on one object and gives other code access to
 * them. OnInit stores his data, gets the motor and the capsule, adds the components, then places
 * and dresses him and starts his states. Until it has got that far, the component properties are
 * null. Position and rotation are set through the motor.
 */
using Engine;
using Engine.Physics;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Lib;
using Veyra.Runtime.Tavro;

namespace Veyra.Gameplay.Modules.BigWorld;

/// The local player. His components do everything that he can do.
[StandIn("the components of weapons, vehicles, interaction and missions, the upload of actions, trigger volumes and the outfit")]
public sealed class PlayerController : BasePlayerController
{
    /// Metres a second.
    public float crouchSpeed = 1.5f;

    /// Factor on every speed on foot.
    public float moveSpeed = 1;

    public float moveAnimationRatio = 1.2f;

    public override EntityType EntityType => EntityType.Player;

    public CharacterMotor Motor { get; private set; } = null!;

    public CapsuleCollider Capsule { get; private set; } = null!;

    public EventComp EventComp { get; private set; } = null!;

    public PlayerInputComp InputComp { get; private set; } = null!;

    public PlayerAnimationComp AnimationComp { get; private set; } = null!;

    public PlayerFsmComp FsmComp { get; private set; } = null!;

    public PlayerMoveComp MoveComp { get; private set; } = null!;

    public WaterDetectionComp WaterDetectionComp { get; private set; } = null!;

    /// At once, also in the picture.
    public void SetPosition(Vector3 position)
    {
        Motor.SetPosition(position);
        // Also turns ground solving back on if a PlayerCanInput event had turned it off.
        Motor.SetGroundSolvingActivation(true);
    }

    public void SetRotation(System.Numerics.Quaternion rotation) => Motor.SetRotation(rotation);

    protected override async Task OnInit(BaseData data)
    {
        Data = data as PlayerData;
        SetNetId(data.EntityId);
        await base.OnInit(data);
        Motor = Object.GetOrAdd<CharacterMotor>();
        Capsule = Object.GetOrAdd<CapsuleCollider>();

        // EventComp comes before PlayerInputComp, whose handlers send their events through it.
        EventComp = this.AddComp<EventComp>()!;
        InputComp = this.AddComp<PlayerInputComp>()!;
        this.AddComp<PlayerTransformComp>();
        AnimationComp = this.AddComp<PlayerAnimationComp>()!;
        FsmComp = this.AddComp<PlayerFsmComp>()!;
        MoveComp = this.AddComp<PlayerMoveComp>()!;
        WaterDetectionComp = this.AddComp<WaterDetectionComp>()!;
        this.AddComp<HitInfoComp>();
        this.AddComp<CombatComp>();
        this.AddComp<AudioComp>();
        this.AddComp<ColliderOperateComp>()!.SetLayerCollidersActive(Layers.Mask("PlayerBones"), false);
        // Hands the motor the position that the object already has.
        Motor.SetPosition(Transform.Position);
        Dress(Data!);
        // Comes last, when the components, the position and the outfit are in place.
        FsmComp.InitData();
    }

    /// <summary>
    /// Paired with OnDisable, so a disabled controller doesn't react. The handler allows for a
    /// missing motor, since OnInit sets it only after an await.
    /// </summary>
    protected override void OnEnable() => EventManager.Subscribe<bool>(EventId.PlayerCanInput, OnPlayerCanInput);

    protected override void OnDisable() => EventManager.Unsubscribe<bool>(EventId.PlayerCanInput, OnPlayerCanInput);

    /// While something else moves him, the ground doesn't.
    void OnPlayerCanInput(bool value) => Motor.Alive()?.SetGroundSolvingActivation(value);
}

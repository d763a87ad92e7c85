/*
 * Links one player's input to the static StaminaManager. OnUpdate compares the sprint and swim
 * flags with those last sent, passes on only the changes, then enables or disables the roll
 * button. The manager spends and restores stamina in its own update, and the static members here
 * forward to it. OnAdd subscribes to the manager's events, and OnClear unsubscribes and withdraws
 * the flags.
 */
namespace Veyra.World.Player;

/// <summary>
/// Reports sprinting and swimming upwards to <see cref="StaminaManager"/>, and disables rolling and sprinting while the player is
/// exhausted. Swimming level or down costs no stamina.
/// </summary>
public sealed class PlayerStaminaComp : Comp, IUpdate
{
    PlayerController? owner;
    /// <summary>
    /// Flags last sent to the manager. Both sides start false, and OnClear resets them together, so
    /// a comparison with these shows whether the manager is up to date.
    /// </summary>
    bool lastSprintState, lastSwimState, lastSwimMovingState;

    public static float GetCurrentStamina() => StaminaManager.CurrentStamina;

    public static float GetMaxStamina() => StaminaManager.MaxStamina;

    public static float GetStaminaPercentage() => StaminaManager.StaminaPercentage;

    public static bool CanSprint() => StaminaManager.CanSprint;

    public static bool CanSwim() => StaminaManager.CanSwim;

    public static bool IsInForcedRegen() => StaminaManager.IsInForcedRegen;

    public static void ConsumeStamina(float amount, StaminaConsumeType consumeType) => StaminaManager.ConsumeStamina(amount, consumeType);

    public static void RegenerateStamina(float amount) => StaminaManager.RegenerateStamina(amount);

    public static void SetStamina(float stamina) => StaminaManager.SetStamina(stamina);

    public static void ResetStamina() => StaminaManager.ResetStamina();

    public void OnUpdate(float dt)
    {
        if (owner?.InputComp is not { } input)
            return;
        UpdateStaminaStates(input);
        UpdateInputRestrictions(input);
    }

    protected override void OnAdd(ICompOwner owner)
    {
        this.owner = owner as PlayerController;
        // An owner of another type ends up as null here. Nothing is subscribed then, and OnUpdate
        // returns at once.
        if (this.owner == null)
        {
            MLog.Error?.Log(LogModule.Player + "PlayerStaminaComp: Owner is null!");
            return;
        }
        StaminaManager.OnStaminaStateChanged += OnStaminaStateChanged;
        StaminaManager.OnEnterForcedRegen += OnEnterForcedRegen;
        StaminaManager.OnExitForcedRegen += OnExitForcedRegen;
    }

    protected override void OnClear()
    {
        // The events are static and outlive this component, so a handler left behind would log
        // each change twice after the next OnAdd.
        StaminaManager.OnStaminaStateChanged -= OnStaminaStateChanged;
        StaminaManager.OnEnterForcedRegen -= OnEnterForcedRegen;
        StaminaManager.OnExitForcedRegen -= OnExitForcedRegen;
        // The manager keeps these flags by itself. Left true, they would go on draining stamina
        // after the player is gone.
        StaminaManager.SetSprintState(false);
        StaminaManager.SetSwimState(false, false);
        owner = null;
        lastSprintState = false;
        lastSwimState = false;
        lastSwimMovingState = false;
    }

    void UpdateStaminaStates(PlayerInputComp input)
    {
        var sprints = input.CurMoveState == PlayerInputComp.MoveState.Sprint;
        if (sprints != lastSprintState)
            StaminaManager.SetSprintState(lastSprintState = sprints);
        var swims = input.SwimOn;
        // The limit applies to the squared length, so the stick must be pushed further than 0.1. A
        // push of 0.05 gives 0.0025 and counts as treading water.
        var moves = input.SwimOn && input.MovementXy.LengthSquared() > 0.01f;
        if ((swims, moves) == (lastSwimState, lastSwimMovingState))
            return;
        lastSwimState = swims;
        lastSwimMovingState = moves;
        StaminaManager.SetSwimState(swims, moves);
    }

    /// <summary>
    /// Runs on each update, so the button comes back in the first update after forced recovery
    /// ends.
    /// </summary>
    static void UpdateInputRestrictions(PlayerInputComp input) => input.SetRollButtonEnabled(!StaminaManager.IsInForcedRegen);

    static void OnStaminaStateChanged(StaminaState old, StaminaState now) =>
        MLog.Debug?.Log(LogModule.Player + "[PlayerStaminaComp] 体力状态变化: " + old.ToString() + " -> " + now.ToString());

    static void OnEnterForcedRegen() => MLog.Info?.Log(LogModule.Player + "[PlayerStaminaComp] 玩家进入强制回体状态");

    static void OnExitForcedRegen() => MLog.Info?.Log(LogModule.Player + "[PlayerStaminaComp] 玩家退出强制回体状态");
}

/*
 * Keeps stamina as static state and moves it on each update: down while sprinting or swimming,
 * otherwise up to the maximum. OnInit loads the named values, then the sprint cost, then fills the
 * stamina, because the later steps read those values. Each change of the amount goes through
 * SetStamina, which clamps it and switches the state at the two ends. Zero gives Exhausted, the
 * next update turns that into ForcedRegen, and only full stamina leads back to Normal.
 */
using Veyra.Config;
using static Veyra.Config.ConfigConst.GameplayFlag;

namespace Veyra.World.Player;

/// <summary>
/// The local player's stamina. Sprinting and swimming use it up; it recovers at all other times. The player's skill makes sprinting cheaper
/// and recovery quicker.
/// </summary>
public sealed class StaminaManager : BaseManager<StaminaManager>
{
    /// <summary>Highest level of the skill.</summary>
    const int Levels = 5;

    /// <summary>
    /// Settings by name, filled in OnInit. A name that is absent gets the default that the caller
    /// hands to Value.
    /// </summary>
    static readonly Dictionary<string, float> values = [];
    static bool isSprinting, isSwimming;

    /// <summary>Stamina that sprinting costs in a second at the player's level.</summary>
    static float runCost = 4;

    /// <summary>
    /// Passes the earlier state first, then the new one.
    /// </summary>
    public static event Action<StaminaState, StaminaState>? OnStaminaStateChanged;

    public static event Action? OnEnterForcedRegen;

    public static event Action? OnExitForcedRegen;

    public static StaminaState State { get; private set; }

    public static float CurrentStamina { get; private set; }

    public static float MaxStamina => Value("MaxStamina", 100);

    /// <summary>
    /// A fraction from 0 to 1, not a number out of 100.
    /// </summary>
    public static float StaminaPercentage => CurrentStamina / MaxStamina;

    public static bool IsInForcedRegen => State == StaminaState.ForcedRegen;

    /// <summary>
    /// Stays false during the whole forced recovery, even at 99 of 100.
    /// </summary>
    public static bool CanSprint => State == StaminaState.Normal && CurrentStamina > 0;

    public static bool CanSwim => CanSprint;

    /// <summary>
    /// Only stores the flag; OnUpdate takes the cost, in proportion to the time passed.
    /// </summary>
    public static void SetSprintState(bool value) => isSprinting = value;

    /// <summary>Sets whether the player swims. Treading water costs no stamina.</summary>
    public static void SetSwimState(bool swimming, bool moving) => isSwimming = swimming && moving;

    public static void ConsumeStamina(float amount, StaminaConsumeType consumeType) => SetStamina(CurrentStamina - amount);

    public static void RegenerateStamina(float amount) => SetStamina(CurrentStamina + amount);

    public static void ResetStamina() => SetStamina(MaxStamina);

    public static void SetStamina(float stamina)
    {
        var earlier = CurrentStamina;
        CurrentStamina = Math.Clamp(stamina, 0, MaxStamina);
        // Exact comparison works at the ends because the clamp returns the bound itself. Spending
        // at zero or recovering at the maximum therefore sends no event.
        if (CurrentStamina == earlier)
            return;
        EventManager.SendEvent(PlayerEvents.StaminaChanged, StaminaPercentage);
        // Between the ends the state stays as it is, so a recovering player with 40 of 100 is
        // still in ForcedRegen. With 1 left, a cost of 2 is clamped to 0 and exhausts the player.
        if (CurrentStamina == 0)
            Change(StaminaState.Exhausted);
        else if (CurrentStamina == MaxStamina)
            Change(StaminaState.Normal);
    }

    /// <summary>Reads the player's skill, and from it the cost of sprinting.</summary>
    public static void UpdateStaminaAttribute()
    {
        var skill = DataManager.Player?.GASData?.Attributes.GetValueOrDefault(GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA)?.CurrentValue ?? 0;
        // Splits the skill's range into equal levels. Half of row.max gives 2.5, cut to 2, so
        // level 3; the full value gives 6, clamped to 5. Without a row the level is 1.
        var level = ConfigLoader.GrowthAttributeMap.TryGetValue(GAS_ATTRIBUTE_UNIT_GROWTH_STAMINA, out var row)
            ? Math.Clamp((int)(skill / row.max * Levels) + 1, 1, Levels) : 1;
        // The general cost holds unless a row for this level replaces it. If several rows match,
        // the last one counts.
        runCost = Value("RunReduceStamina", 4);
        foreach (var cost in ConfigLoader.StaminaRunReduceMap.Values)
            if (cost.staminaLevel == level)
                runCost = cost.runConsumeValue;
    }

    protected override Task OnInit()
    {
        // Assigning through the indexer lets a repeated name overwrite the earlier value instead
        // of throwing.
        foreach (var row in ConfigLoader.StaminaMap.Values)
            values[row.staminaNameKey] = row.staminaValue;
        UpdateStaminaAttribute();
        ResetStamina();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // Comes before the spending below, so an exhausted player starts to recover in this same
        // update.
        if (State == StaminaState.Exhausted)
            Change(StaminaState.ForcedRegen);
        // Sprinting goes first, so both flags together cost only the sprint. Forced recovery
        // ignores both flags. Recovery is scaled by the general sprint cost over the player's own:
        // with 4 and 2, a rate of 12 becomes 24 a second.
        if (isSprinting && !IsInForcedRegen)
            ConsumeStamina(runCost * deltaTime, StaminaConsumeType.Sprint);
        else if (isSwimming && !IsInForcedRegen)
            ConsumeStamina(Value("SwingReduceStamina", 3) * deltaTime, StaminaConsumeType.Swim);
        else if (CurrentStamina < MaxStamina)
            RegenerateStamina((IsInForcedRegen ? Value("ForcedRecoveryStamina", 25) : Value("RecoveryStamina", 12))
                * Value("RunReduceStamina", 4) / runCost * deltaTime);
    }

    static void Change(StaminaState state)
    {
        if (state == State)
            return;
        var earlier = State;
        // Set before the events are raised, so that handlers which read State see the new one.
        State = state;
        OnStaminaStateChanged?.Invoke(earlier, state);
        if (state == StaminaState.ForcedRegen)
            OnEnterForcedRegen?.Invoke();
        else if (earlier == StaminaState.ForcedRegen)
            OnExitForcedRegen?.Invoke();
        // True for Exhausted as well as ForcedRegen, so running out sends true twice, and full
        // stamina then sends false.
        EventManager.SendEvent(PlayerEvents.StaminaExhausted, state != StaminaState.Normal);
    }

    static float Value(string name, float otherwise) => values.GetValueOrDefault(name, otherwise);
}

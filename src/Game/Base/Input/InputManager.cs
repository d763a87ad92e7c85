using System.Numerics;
using Engine.Input;

namespace Veyra.Base.Input;

/// <summary>
/// Manages all input of the player. Features enter an input mode when a situation begins and leave it when it ends; the topmost mode
/// decides which actions are available. Input is reported by the events of <see cref="InputEvent"/>.
/// </summary>
public sealed partial class InputManager : BaseManager<InputManager>
{
    /// <summary>Squared length of the camera's input below which it is ignored.</summary>
    const float Still = 9.9999994e-11f;

    static readonly Lazy<string> controlsText = new(ReadControls);

    readonly List<InputStateSnapshot> snapshots = [];
    readonly EventCenter inputEvent = new();
    PlayerControls playerControls = null!;
    GameLoop loop = null!;
    VehicleInputs v_Inputs;

    /// <summary>Whether clicks act on the world. False while the cursor is visible.</summary>
    public static bool CanMouseInput { get; set; } = true;

    /// <summary>Whether the local player exists.</summary>
    public static bool CanPlayerInput { get; set; }

    public static EventCenter InputEvent => p_instance!.inputEvent;

    public static PlayerControls PlayerControls => p_instance!.playerControls;

    /// <summary>The entered modes, the topmost last.</summary>
    public static IEnumerable<string> CurrentModeNames => p_instance!.snapshots.Select(static snapshot => snapshot.Mode.Name);

    public static Vector2 MovementInput { get; set; }

    public static Vector2 CameraInput { get; private set; }

    public static bool IsCameraInput { get; set; }

    public static bool IsDriving { get; set; }

    public static bool IsAiming { get; set; }

    public static bool IsAttack { get; set; }

    /// <summary>Whether the camera's actions are enabled. Setting it bypasses the input modes until the next change of mode.</summary>
    public static bool CanCameraInput
    {
        get => PlayerControls.CameraInput.IsEnabled;
        set => PlayerControls.CameraInput.IsEnabled = value;
    }

    public static void EnableCameraControl() => CanCameraInput = true;

    public static void DisableCameraControl() => CanCameraInput = false;

    public static void DisableJumpInput() => PlayerControls.PlayerMovement.Jump.IsEnabled = false;

    public override int Priority => ManagerPriority.Input;

    /// <summary>
    /// Enters an input mode above those of its <see cref="InputLevel"/>. Panels and questions own their modes: each can leave its own
    /// without affecting the others. Modes without an owner belong to the player's body and situation. A mode that is already active moves
    /// to the top of its level.
    /// </summary>
    public static void EnterMode<T>(object? owner = null) where T : InputMode, new()
    {
        if (Find<T>(owner) >= 0)
        {
            MLog.Warning?.Log(LogModule.Input + "InputManager.EnterMode: EnterMode \"" + typeof(T).Name + "\" already exists");
            ExitMode<T>(owner);
        }
        var snapshots = p_instance!.snapshots;
        var mode = new T();
        var made = new InputStateSnapshot(mode, owner);
        var at = snapshots.FindLastIndex(snapshot => snapshot.Level <= made.Level) + 1;
        snapshots.Insert(at, made);
        RebuildFrom(at);
    }

    /// <summary>Enters an input mode until the result is disposed.</summary>
    public static IDisposable Hold<T>() where T : InputMode, new()
    {
        var hold = new InputHold();
        EnterMode<T>(hold);
        return hold;
    }

    /// <summary>Leaves an input mode, also if it isn't the topmost. The modes above it are recalculated without it.</summary>
    public static void ExitMode<T>(object? owner = null) where T : InputMode
    {
        if (Find<T>(owner) is >= 0 and var at)
        {
            p_instance!.snapshots.RemoveAt(at);
            RebuildFrom(at);
        }
    }

    /// <summary>Leaves all modes of an owner.</summary>
    public static void ExitModes(object owner)
    {
        if (p_instance!.snapshots.RemoveAll(snapshot => snapshot.Owner == owner) > 0)
            RebuildFrom(0);
    }

    /// <summary>
    /// Leaves all modes that belong to the player's body and its situation. Those of open panels and of a lost connection stay.
    /// </summary>
    public static void ResetToDefaultMode()
    {
        ResetAllInput();
        var snapshots = p_instance!.snapshots;
        snapshots.RemoveAll(static snapshot => snapshot is { Owner: null, Level: not InputLevel.Outage });
        snapshots.Insert(0, new InputStateSnapshot(new DefaultMode(), owner: null));
        RebuildFrom(0);
    }

    /// <summary>
    /// Whether the player has no control, for example during a teleport. He may still answer a question that somebody asks meanwhile.
    /// </summary>
    public static bool IsOff => p_instance!.snapshots.LastOrDefault()?.IsOff ?? false;

    /// <summary>Applies the topmost mode again. While the cursor is visible, the mouse doesn't turn the camera.</summary>
    public static void RefreshSnapshot()
    {
        p_instance!.snapshots.LastOrDefault()?.Enforce();
        if (!CanMouseInput)
            DisableCameraControl();
    }

    public static void ResetAllInput()
    {
        MovementInput = default;
        CameraInput = default;
        IsAiming = IsAttack = IsDriving = false;
    }

    protected override Task OnInit()
    {
        playerControls = new PlayerControls(controlsText.Value);
        loop = GameLoop.Current;
        loop.ReadInput += playerControls.Update;
        if (Define.platformType == EPlatformType.Standalone)
            RaiseDesktopEvents();
        playerControls.RaiseIn(inputEvent);
        ClickWithActions();
        EnterMode<DefaultMode>();
        return Task.CompletedTask;
    }

    protected override void OnShutdown() => loop.ReadInput -= playerControls.Update;

    static int Find<T>(object? owner) =>
        p_instance!.snapshots.FindIndex(snapshot => snapshot.Owner == owner && snapshot.Mode.GetType() == typeof(T));

    static void RebuildFrom(int first)
    {
        var snapshots = p_instance!.snapshots;
        for (var i = first; i < snapshots.Count; i++)
            snapshots[i].Rebuild(PlayerControls, i > 0 ? snapshots[i - 1] : null);
        RefreshSnapshot();
    }

    sealed class InputHold : IDisposable
    {
        public void Dispose() => ExitModes(this);
    }

    static string ReadControls()
    {
        using var text = new StreamReader(typeof(InputManager).Assembly.GetManifestResourceStream("PlayerControls.json")!);
        return text.ReadToEnd();
    }
}

using static Veyra.Base.Interface.UIEnum;

namespace Veyra.Play.Phone;

/// <summary>
/// Base class of the phone and the tablet. It takes the device out, puts it away, and sets the input mode and the cursor.
/// </summary>
public abstract class HandheldTool<T, TMode> : BaseManager<T> where T : HandheldTool<T, TMode>, new() where TMode : InputMode, new()
{
    /// <summary>Seconds that it takes to take the device out or to put it away.</summary>
    const float AnimTime = 0.45f;

    Task<HeldDevice> device = null!;
    Step step;

    /// <summary>Changes whenever the device is taken out or dropped, so that waiting code can detect that it was interrupted.</summary>
    int turn;

    enum Step { Away, Opening, Open, Closing }

    public static bool IsAway => p_instance is not { step: not Step.Away };

    public static bool IsOpen => p_instance is { step: Step.Open };

    /// <summary>Puts the device away at once, because something happens to the player.</summary>
    public static void TakeAway() => p_instance?.Drop();

    private protected abstract UIRoot Root { get; }

    private protected abstract string Model { get; }

    private protected abstract HeldDeviceLook Look { get; }

    protected override Task OnInit()
    {
        device = HeldDevice.Load(Root, Model, Look);
        device.Forget();
        Listen(TipEvents.ShowPopup, isShown =>
        {
            if (step == Step.Open)
                device.Result.Listen(!isShown);
        });
        return Task.CompletedTask;
    }

    protected override void OnLateUpdate()
    {
        if (step != Step.Away && device.IsCompletedSuccessfully)
            device.Result.Refresh();
    }

    protected override void OnShutdown()
    {
        if (device.IsCompletedSuccessfully)
            device.Result.Dispose();
    }

    /// <summary>
    /// Takes the device out and shows its screen. Returns false if it is already in use or was taken away in the meantime.
    /// </summary>
    private protected async Task<bool> TakeOut(Func<Task> showScreen)
    {
        if (step != Step.Away)
            return false;
        var mine = ++turn;
        step = Step.Opening;
        InputManager.EnterMode<DisableAllMode>(this);
        try
        {
            await Task.WhenAll(showScreen(), Move(mine, to: 1));
            if (mine != turn)
            {
                CloseScreen();
                return false;
            }
            InputManager.ExitModes(this);
            InputManager.EnterMode<TMode>(this);
            CursorManager.ShowCursor();
            step = Step.Open;
            device.Result.Listen(!PopupManager.IsAnyPopupShowing);
            return true;
        }
        catch
        {
            Drop();
            throw;
        }
    }

    private protected async Task PutAway()
    {
        if (step != Step.Open)
            return;
        var mine = ++turn;
        LetGo();
        step = Step.Closing;
        InputManager.EnterMode<DisableAllMode>(this);
        try
        {
            await Move(mine, to: 0);
        }
        finally
        {
            if (mine == turn)
                Drop();
        }
    }

    private protected void Drop()
    {
        if (step == Step.Away)
            return;
        turn++;
        if (step == Step.Open)
            LetGo();
        else
            InputManager.ExitModes(this);
        step = Step.Away;
        if (device.IsCompletedSuccessfully)
            device.Result.Show(0);
        CloseScreen();
        OnAway();
    }

    void CloseScreen()
    {
        if (step != Step.Away)
            return;
        foreach (var panel in UIManager.CurPanelDict[Root].SelectMany(static panels => panels).ToArray())
            UIManager.Close(panel).Forget();
    }

    private protected virtual void OnAway() { }

    void LetGo()
    {
        device.Result.Listen(false);
        InputManager.ExitModes(this);
        CursorManager.HideCursor();
    }

    async Task Move(int mine, float to)
    {
        var held = await device;
        while (mine == turn && held.Raised != to)
        {
            await Frame.Next();
            if (mine == turn)
                held.Show(Math.Clamp(held.Raised + (to > 0 ? 1 : -1) * Time.Delta / AnimTime, 0, 1));
        }
    }
}

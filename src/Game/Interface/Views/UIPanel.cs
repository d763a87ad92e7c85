/*
 * Runs the life of one screen. Open builds the view and leaves it hidden, Show and Hide switch its
 * display around the subclass's asynchronous hooks, and Close takes away motions, particles and
 * view. The flags _isShowing and _isHiding carry the state between overlapping calls: the later
 * call clears the other's flag, and the earlier one finds this out after its await and leaves the
 * end state alone. RootElement has to be set before Open.
 */
using Veyra.Framework.Manager;

namespace Veyra.Framework.UI;

/// A screen. The manager opens, shows, hides and closes it; a subclass does its own work in the hooks. Of a Show and a
/// Hide that overlap, the later one wins.
public abstract class UIPanel : UIUnit
{
    public enum PanelSound { Open, Close, Show, Hide }

    /// <summary>
    /// PlayPanelSound takes the enum's value as index, so both must keep the same order: Close is 1
    /// and finds ClosePanelAudio.
    /// </summary>
    static readonly string[] soundEvents = [EventId.OpenPanelAudio, EventId.ClosePanelAudio, EventId.ShowPanelAudio, EventId.HidePanelAudio];

    public PanelInfo info;
    public bool isOpen;
    /// <summary>
    /// True once OnShow has run to its end, and false again as soon as Hide begins.
    /// </summary>
    public bool isShow;

    protected bool _isShowing;
    protected bool _isHiding;
    protected bool _isFreezing;
    bool _isFirstShow = true;

    public abstract PanelEnum Name { get; }

    /// Panels that have no name of their own go by their class.
    internal override string InfoName => Name != PanelEnum.None ? Name.ToString() : GetType().Name[..^"Panel".Length];

    private protected override string Kind => "UIPanel";

    public async Task Open()
    {
        isOpen = true;
        MakeView();
        RootElement!.Style.Display = Engine.Interface.Display.None;
        await OnOpen();
    }

    public async Task Show()
    {
        if (_isShowing)
            return;
        if (_isHiding)
        {
            _isHiding = false;
            StopAllMotion();
        }
        _isShowing = true;
        RootElement!.Style.Display = Engine.Interface.Display.Flex;
        PlayPanelSound(_isFirstShow ? PanelSound.Open : PanelSound.Show);
        _isFirstShow = false;
        await OnShow();
        // A Hide during the await has cleared the flag; going on would set isShow on a panel that
        // is on its way out.
        if (!_isShowing)
            return;
        _isShowing = false;
        isShow = true;
    }

    public async Task Hide(bool closePanel = false)
    {
        if (_isHiding)
            return;
        if (_isShowing)
        {
            _isShowing = false;
            StopAllMotion();
        }
        _isHiding = true;
        isShow = false;
        PlayPanelSound(closePanel ? PanelSound.Close : PanelSound.Hide);
        // A Close during the hook leaves the view to this method, and the finally disposes of it
        // even when OnHide throws.
        try
        {
            await OnHide();
        }
        finally
        {
            // The view had to stay for the hook.
            if (!isOpen)
                DisposeView();
        }
        if (!_isHiding)
            return;
        RootElement!.Style.Display = Engine.Interface.Display.None;
        _isHiding = false;
    }

    public void Close()
    {
        if (!isOpen)
            return;
        isOpen = false;
        // Motions and particles go before the hook, so a motion started in OnClose finds no
        // controller and only logs a warning.
        ClearMotions();
        ClearParticles();
        OnClose();
        if (!_isHiding)
            DisposeView();
    }

    public void Clear() => OnClear();

    /// Another panel of the stack covers it.
    public void Freeze()
    {
        _isFreezing = true;
        OnFreeze();
    }

    public void Recover()
    {
        _isFreezing = false;
        OnRecover();
    }

    public void Update(float deltaTime) => OnUpdate(deltaTime);

    public void LateUpdate() => OnLateUpdate();

    public void PlayPanelSound(PanelSound sound) => EventManager.SendEvent(soundEvents[(int)sound], InfoName);

    public void PlayAllMotion() => Motions(nameof(PlayAllMotion), end: "")?.PlayAllMotion();

    public float GetMaxAutoMotionDuration() => Motions(nameof(GetMaxAutoMotionDuration))?.GetMaxAutoPlayMotionTime() ?? 0;

    public float GetMaxMotionDuration() => Motions(nameof(GetMaxMotionDuration))?.GetMaxMotionTime() ?? 0;

    protected virtual Task OnOpen() => Task.CompletedTask;

    protected virtual void OnClose() { }

    protected virtual void OnClear() { }

    protected virtual Task OnShow() => Task.CompletedTask;

    protected virtual Task OnHide() => Task.CompletedTask;

    protected virtual void OnUpdate(float deltaTime) { }

    protected virtual void OnLateUpdate() { }

    protected virtual void OnFreeze() { }

    protected virtual void OnRecover() { }
}

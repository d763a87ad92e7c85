using Engine;
using Engine.Input;
using Veyra.Framework.Core;
using Veyra.MLogRuntime;

namespace Veyra.Framework.Manager;

/// Whether the mouse points at panels or turns the camera. Several panels can want the cursor at once, so showing and
/// hiding are counted; on touch screens there is nothing to show.
public sealed class CursorManager : BaseManager<CursorManager>
{
    /// Losing the window hides the cursor when this is set.
    public static bool FromAlt;

    static int CursorCount;

    public static bool CursorVisible => Cursor.IsVisible;

    public static void ShowCursor()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        MLog.Debug?.Log(LogModule.Gameplay + " CursorManager ShowCursor 显示光标");
        CursorCount++;
        ForceShowCursor();
    }

    public static void HideCursor()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        MLog.Debug?.Log(LogModule.Gameplay + " CursorManager 隐藏光标");
        if (--CursorCount >= 1)
            return;
        CursorCount = 0;
        LockCursor();
        LetMouseAct(true);
    }

    public static void ForceShowCursor()
    {
        (Cursor.Lock, Cursor.IsVisible) = (CursorLock.Confined, true);
        LetMouseAct(false);
    }

    public static void ForceHideCursor()
    {
        CursorCount = 0;
        LockCursor();
        LetMouseAct(true);
        if (InputManager.IsInstanced)
            InputManager.RefreshSnapshot();
    }

    public static void SwitchCursorState()
    {
        if (CursorVisible)
            ForceHideCursor();
        else
            ForceShowCursor();
    }

    /// A mouse at a touch screen stays a finger among others.
    public static void LockCursor()
    {
        if (Define.platformType != EPlatformType.Mobile)
            (Cursor.Lock, Cursor.IsVisible) = (CursorLock.Locked, false);
    }

    /// The mouse moves freely without a visible pointer.
    public static void UnLockCursor() => (Cursor.Lock, Cursor.IsVisible) = (CursorLock.Free, false);

    /// In the world: turn the camera, click.
    static void LetMouseAct(bool value)
    {
        if (!InputManager.IsInstanced)
            return;
        InputManager.CanCameraInput = InputManager.CanMouseInput = value;
    }

    protected override Task OnInit()
    {
        EventManager.Subscribe(EventId.SwitchCursorState, SwitchCursorState);
        EventManager.Subscribe(EventId.ShowCursor, ShowCursor);
        EventManager.Subscribe(EventId.HideCursor, HideCursor);
        return Task.CompletedTask;
    }

    protected override void OnShutdown()
    {
        EventManager.Unsubscribe(EventId.SwitchCursorState, SwitchCursorState);
        EventManager.Unsubscribe(EventId.ShowCursor, ShowCursor);
        EventManager.Unsubscribe(EventId.HideCursor, HideCursor);
    }

    protected override void OnApplicationFocus(bool focus)
    {
        if (FromAlt && !focus)
            HideCursor();
        FromAlt &= !focus;
    }
}

using Engine.Input;

namespace Veyra.Base.Framework;

/// <summary>
/// Switches the mouse between pointing at panels and turning the camera. Several panels can show the cursor at once, so calls to show and
/// hide it are counted. Has no effect on touch screens.
/// </summary>
public sealed class CursorManager : BaseManager<CursorManager>
{
    /// <summary>Whether the player holds the key that shows the cursor. Losing the focus counts as releasing it.</summary>
    public static bool FromAlt
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (value)
                ShowCursor();
            else
                HideCursor();
        }
    }

    static int cursorCount;

    public static bool CursorVisible => Cursor.IsVisible;

    public static void ShowCursor()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        MLog.Debug?.Log(LogModule.Gameplay + " CursorManager ShowCursor 显示光标");
        cursorCount++;
        ForceShowCursor();
    }

    public static void HideCursor()
    {
        if (Define.platformType != EPlatformType.Standalone)
            return;
        MLog.Debug?.Log(LogModule.Gameplay + " CursorManager 隐藏光标");
        if (--cursorCount >= 1)
            return;
        cursorCount = 0;
        LockCursor();
        LetMouseAct(true);
    }

    public static void ForceShowCursor()
    {
        Cursor.Lock = CursorLock.Confined;
        Cursor.IsVisible = true;
        LetMouseAct(false);
    }

    public static void ForceHideCursor()
    {
        cursorCount = 0;
        LockCursor();
        LetMouseAct(true);
    }

    public static void SwitchCursorState()
    {
        if (CursorVisible)
            ForceHideCursor();
        else
            ForceShowCursor();
    }

    /// <summary>Hides the cursor and keeps it inside the window, except on touch screens.</summary>
    public static void LockCursor()
    {
        if (Define.platformType != EPlatformType.Mobile)
        {
            Cursor.Lock = CursorLock.Locked;
            Cursor.IsVisible = false;
        }
    }

    /// <summary>Lets the mouse move freely without a visible cursor.</summary>
    public static void UnLockCursor()
    {
        Cursor.Lock = CursorLock.Free;
        Cursor.IsVisible = false;
    }

    /// <summary>Sets whether the mouse can turn the camera and click in the world.</summary>
    static void LetMouseAct(bool value)
    {
        if (!InputManager.IsInstanced)
            return;
        InputManager.CanMouseInput = value;
        InputManager.RefreshSnapshot();
    }

    protected override Task OnInit()
    {
        Listen(InterfaceEvents.SwitchCursorState, SwitchCursorState);
        Listen(InterfaceEvents.ShowCursor, ShowCursor);
        Listen(InterfaceEvents.HideCursor, HideCursor);
        return Task.CompletedTask;
    }

    protected override void OnApplicationFocus(bool focus)
    {
        if (!focus)
            FromAlt = false;
    }
}

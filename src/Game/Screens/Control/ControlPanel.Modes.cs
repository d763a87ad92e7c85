/*
 * Shows, hides and fades groups of buttons on request. The requests aren't counted or stacked: the
 * latest call for a button decides, whoever made it. Without a view they do nothing and aren't
 * made up for later.
 */
using Engine.Interface;

namespace Veyra.Gameplay.Modules.UI;

/// What the player's states let him see of it.
public sealed partial class ControlPanel
{
    bool _isNearDead;

    public void SetJumpDisPlay(bool val) => SetDisplay(val, View?.jumpButton);

    public void SetCrouchDisPlay(bool val) => SetDisplay(val, View?.crouchButton);

    public void SetDodgeDisPlay(bool val) => SetDisplay(val, View?.dodgeButton);

    public void HideRollAndCrouchButtons() => SetDisplay(false, View?.dodgeButton, View?.crouchButton);

    public void ShowRollAndCrouchButtons() => SetDisplay(true, View?.dodgeButton, View?.crouchButton);

    public void HideNearDeadElements() => SetNearDead(true);

    public void ShowNearDeadElements() => SetNearDead(false);

    public void EnterRevivalMode() => SetOpacity(0.5f);

    public void ExitRevivalMode() => SetOpacity(1);

    void SetNearDead(bool isNearDead)
    {
        if (View == null)
            return;
        // Set before RefreshHandheld, so that the refresh runs with the new value.
        _isNearDead = isNearDead;
        SetDisplay(!isNearDead, Moves);
        RefreshHandheld();
    }

    void SetOpacity(float opacity)
    {
        // Guns and Moves read the view without a check, so this has to come first.
        if (View == null)
            return;
        foreach (var element in (Element[])[.. Guns, .. Moves, View.handheldWheelButton])
            element.Style.Opacity = opacity;
    }

    /// <summary>
    /// Null elements are skipped, which lets callers pass View?.jumpButton before there is a view.
    /// </summary>
    static void SetDisplay(bool isShown, params ReadOnlySpan<Element?> elements)
    {
        foreach (var element in elements)
            if (element != null)
                element.Style.Display = isShown ? Display.Flex : Display.None;
    }
}

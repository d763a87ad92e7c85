/*
 * Shows full-screen effects, each made from the layout file of its name and kept in the dictionary
 * while it is visible. Toggle makes or removes the element, and Fade changes opacity only for an
 * effect that is shown, so Update can call it every frame without checking. Update also drives the
 * low-health beat and the end of the kill flash.
 */
using Engine;
using Engine.Interface;
using Veyra.Framework.UI;

namespace Veyra.Gameplay.Modules.UI;

/// What lies over the picture of the world, but below all panels.
public sealed class MuiEffectTool
{
    const string Death = "Death", ScreenBlur = "ScreenBlur", ScreenBlackBlur = "ScreenBlackBlur", Kill = "Kill", LowHealth = "LowHealth";

    /// In seconds.
    const float KillTime = 0.35f;

    readonly Dictionary<string, Element> shown = [];
    float killLeft, beat;

    public void ToggleDeathEffect(bool show) => Toggle(Death, show);

    public void ToggleScreenBlackBlurEffect(bool show) => Toggle(ScreenBlackBlur, show);

    /// Beats until it is switched off.
    public void ToggleLowHealthEffect(bool show)
    {
        // A repeated call while it shows keeps the rhythm; a fresh start begins at 0, which is
        // full opacity.
        beat = shown.ContainsKey(LowHealth) ? beat : 0;
        Toggle(LowHealth, show);
    }

    /// The amount goes from 0 to 1.
    public void ToggleScreenBlurEffect(bool show, float blurAmount)
    {
        Toggle(ScreenBlur, show);
        // Comes after the toggle, since Fade can't reach an element that isn't made yet.
        SetScreenBlurAmount(blurAmount);
    }

    public void SetScreenBlurAmount(float blurAmount) => Fade(ScreenBlur, blurAmount);

    /// A short flash; it begins anew with each.
    public void ShowKillEffect()
    {
        Toggle(Kill, true);
        // If a flash is still showing, Toggle does nothing and the refilled time alone restarts
        // the fade.
        killLeft = KillTime;
    }

    public void Update(float deltaTime)
    {
        beat = (beat + deltaTime) % 1;
        // Opacity swings between 1 at beat 0 and 0.5 at beat 0.5, once for each second.
        Fade(LowHealth, 0.75f + 0.25f * MathF.Cos(beat * MathF.Tau));
        if (killLeft <= 0)
            return;
        killLeft -= deltaTime;
        Fade(Kill, killLeft / KillTime);
        if (killLeft <= 0)
            Toggle(Kill, false);
    }

    void Fade(string effect, float opacity)
    {
        if (shown.TryGetValue(effect, out var element))
            element.Style.Opacity = opacity;
    }

    void Toggle(string effect, bool show)
    {
        if (show == shown.ContainsKey(effect))
            return;
        if (!show)
        {
            shown.Remove(effect, out var element);
            element!.Parent?.Remove(element);
            return;
        }
        var made = shown[effect] = Layouts.Get($"UI/Effects/{effect}.uxml").Make();
        (made.Picking, made.Style.Position, made.Style.Width, made.Style.Height) = (Picking.Ignore, Position.Absolute, Length.Percent(100), Length.Percent(100));
        // Index 0 puts it below everything already in the root view, earlier effects included.
        UIManager.RootView.Insert(0, made);
    }
}

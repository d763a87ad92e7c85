using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Base.Interface;

/// <summary>Shows full-screen effects above the scene and below all panels.</summary>
public sealed class MuiEffectTool
{
    const string Death = "Death", ScreenBlur = "ScreenBlur", ScreenBlackBlur = "ScreenBlackBlur", Kill = "Kill", LowHealth = "LowHealth";

    /// <summary>Duration of the effect after a kill in seconds.</summary>
    const float KillTime = 0.35f;

    /// <summary>Effect after a kill: the colours fade for a moment and the picture bulges.</summary>
    readonly LookLayer killLook = new(new PictureLook
    {
        Saturation = 0.25f, Tint = new Vector3(1.12f, 1.06f, 1), Vignette = 0.5f, Bend = 0.35f,
    });

    /// <summary>Seconds until the effect of a failed mission is fully visible.</summary>
    const float FailedTime = 1.6f;

    /// <summary>Effect of a failed mission: the scene turns grey and blurred until the effect is switched off.</summary>
    readonly LookLayer failedLook = new(new PictureLook
    {
        Saturation = 0.12f, Tint = new Vector3(0.94f, 0.90f, 0.96f), Vignette = 0.75f, Bend = -0.25f, Blur = 1, BlurFrom = 1, BlurTo = 14,
    });

    readonly Dictionary<string, Element> shown = [];
    float killLeft, beat;

    public void ToggleDeathEffect(bool show) => Toggle(Death, show);

    public void ToggleScreenBlackBlurEffect(bool show) => Toggle(ScreenBlackBlur, show);

    /// <summary>Shows or hides the effect for low health, which pulses.</summary>
    public void ToggleLowHealthEffect(bool show)
    {
        beat = shown.ContainsKey(LowHealth) ? beat : 0;
        Toggle(LowHealth, show);
    }

    /// <summary>Shows or hides a blur with a strength from 0 to 1.</summary>
    public void ToggleScreenBlurEffect(bool show, float blurAmount)
    {
        Toggle(ScreenBlur, show);
        SetScreenBlurAmount(blurAmount);
    }

    public void SetScreenBlurAmount(float blurAmount) => Fade(ScreenBlur, blurAmount);

    /// <summary>Shows a short flash after a kill. Another kill restarts it.</summary>
    public void ShowKillEffect()
    {
        Toggle(Kill, true);
        killLeft = KillTime;
        killLook.Weight = 1;
        if (!Graphics.Looks.Contains(killLook))
            Graphics.Looks.Add(killLook);
    }

    /// <summary>Shows or hides the effect of a failed mission. It fades in slowly and disappears at once.</summary>
    public void ToggleMissionFailedEffect(bool show)
    {
        Graphics.Looks.Remove(failedLook);
        failedLook.Weight = 0;
        if (show)
            Graphics.Looks.Add(failedLook);
    }

    public void Update(float deltaTime)
    {
        failedLook.Weight = Math.Min(failedLook.Weight + deltaTime / FailedTime, 1);
        beat = (beat + deltaTime) % 1;
        Fade(LowHealth, 0.75f + 0.25f * MathF.Cos(beat * MathF.Tau));
        if (killLeft <= 0)
            return;
        killLeft -= deltaTime;
        Fade(Kill, killLeft / KillTime);
        killLook.Weight = MathF.Max(killLeft / KillTime, 0);
        if (killLeft > 0)
            return;
        Toggle(Kill, false);
        Graphics.Looks.Remove(killLook);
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
        made.Picking = Picking.Ignore;
        made.Style.Position = Position.Absolute;
        made.Style.Width = Length.Percent(100);
        made.Style.Height = Length.Percent(100);
        UIManager.RootView.Insert(0, made);
    }
}

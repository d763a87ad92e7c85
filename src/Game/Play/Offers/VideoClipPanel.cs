/*
 * Animates a picture for a limited time, with length as the switch: above 0 a clip is running, at
 * 0 OnUpdate does nothing. ShowVideoClip places the picture and starts the time, and
 * CloseVideoClip resets both when the time is over or a caller ends it. OnShow also closes the
 * clip, so ShowVideoClip has to come after the panel is shown.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Offers;

/// <summary>Shows a small picture that slowly zooms and moves until its time is over.</summary>
public sealed class VideoClipPanel : UIPanel<VideoClipView>
{
    /// <summary>Fraction by which the picture grows.</summary>
    const float Zoom = 0.25f;

    float passed, length;

    public void ShowVideoClip(Texture picture, float seconds, Vector2 position, Vector2 size)
    {
        (passed, length) = (0, seconds);
        var box = View.videoClipCanvas.Style;
        box.Width = size.X;
        box.Height = size.Y;
        // The position is in percent, unlike the size.
        box.Left = Length.Percent(position.X);
        box.Top = Length.Percent(position.Y);
        View.pictureElement.Style.BackgroundImage = new TexturePicture(picture);
        RootElement!.IsShown = true;
    }

    public void CloseVideoClip()
    {
        length = 0;
        View.pictureElement.Style.BackgroundImage = null;
        RootElement!.IsShown = false;
    }

    protected override Task OnOpen()
    {
        MuiUtil.DisableAllPickingEvent(RootElement!, false);
        return Task.CompletedTask;
    }

    protected override Task OnShow()
    {
        CloseVideoClip();
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        if (length <= 0)
            return;
        passed += deltaTime;
        if (passed >= length)
        {
            CloseVideoClip();
            return;
        }
        var share = passed / length;
        View.pictureElement.Style.Scale = new Vector2(1 + Zoom * share);
        // Moves from 5% through 0 to -5%, as 0.25 * 40 * 0.5 = 5, while the scale goes from 1
        // towards 1.25.
        View.pictureElement.Style.Translate = new Length2(Length.Percent(Zoom * 40 * (0.5f - share)), 0);
    }
}

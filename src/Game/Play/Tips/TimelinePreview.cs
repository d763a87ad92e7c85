using System.Numerics;
using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Play.Tips;

/// <summary>
/// Shows the subtitles and pictures of a timeline that plays without the game, as in a template that is opened with "./play --scene".
/// </summary>
public sealed class TimelinePreview : LazySingleton<TimelinePreview>
{
    public TimelinePreview()
    {
        var canvas = new Root();
        canvas.AddSheet(Layouts.Sheet("UI/Common.css"));
        RawImage.Style.Position = Label.Style.Position = Position.Absolute;
        Label.Style.Left = Label.Style.Right = 0;
        Label.Style.Bottom = 96;
        Label.Style.FontSize = 32;
        Label.Style.TextAlign = TextAlign.Center;
        canvas.Add(RawImage);
        canvas.Add(Label);
        Roots.Show(canvas);
    }

    /// <summary>True if a template is shown without the game, and therefore without its screens.</summary>
    public static bool IsNeeded { get; set; }

    public MLabelPro Label { get; } = new();

    public Element RawImage { get; } = new();

    /// <summary>Shows a picture for some seconds. The position is in percent of the screen, the size in pixels.</summary>
    internal async Task Play(Texture picture, float seconds, Vector2 position, Vector2 size)
    {
        var box = RawImage.Style;
        (box.Width, box.Height, box.Left, box.Top) = (size.X, size.Y, Length.Percent(position.X), Length.Percent(position.Y));
        var shown = box.BackgroundImage = new TexturePicture(picture);
        await Frame.Delay(seconds);
        if (box.BackgroundImage == shown)
            box.BackgroundImage = null;
    }
}

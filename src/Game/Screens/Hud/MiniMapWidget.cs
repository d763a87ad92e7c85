/*
 * Shows a disc of map that moves and turns under the player's sign. The first widget has a camera
 * draw the city from above into a texture, which is static and reused by later ones. From then on
 * OnUpdate only shifts and rotates that picture, so the city isn't drawn again for it.
 */
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Veyra.Framework.UI;
using Veyra.Gameplay.Modules.BigWorld;

namespace Veyra.Gameplay.Modules.UI;

/// The streets around the player, the way he looks up.
[StandIn("legends and the way to a goal")]
public sealed class MiniMapWidget : UIWidget
{
    /// Metres across the disc.
    const float Shown = 160;

    /// The city from above, drawn once: its sides in metres and pixels.
    const float MapSize = 1024;
    /// <summary>
    /// 2048 pixels for 1024 metres make two pixels a metre.
    /// </summary>
    const int Pixels = 2048;

    static RenderTarget? map;

    Camera? painter;
    int frames;

    public override WidgetEnum Name => WidgetEnum.MiniMapWidget;

    public override Type ViewType => typeof(MiniMapWidgetView);

    MiniMapWidgetView View => (MiniMapWidgetView)_baseView!;

    public void ShowPlayMotion() => TryPlay("ShowMiniMap");

    protected override Task OnCreate()
    {
        View.redGroup.Style.Display = View.blueGroup.Style.Display = Display.None;
        if (map == null)
            Draw();
        var layer = View.mapGroup;
        // The whole map is 1024 / 160 times as wide as the disc, so the layer gets 640 percent.
        layer.Style.Width = layer.Style.Height = Length.Percent(100 * MapSize / Shown);
        layer.Style.BackgroundImage = new TexturePicture(map!.Texture);
        View.playerGroup.Add(new Element { Style = { Width = 26, Height = 26, BackgroundImage = new SignPicture("up") } });
        return Task.CompletedTask;
    }

    protected override void OnUpdate(float deltaTime)
    {
        // The camera is kept for two updates, so that it has time to draw, and destroyed on the
        // third. The texture stays.
        if (painter != null && ++frames > 2)
        {
            painter.Object.Destroy();
            painter = null;
        }
        if (PlayerManager.PlayerTransform is not { } player || CameraManager.CameraKit.CameraTrans is not { } eye)
            return;
        // The place of the player in the picture stays in the middle of the disc, and the picture turns around it.
        var (x, y) = (player.Position.X / MapSize + 0.5f, 0.5f - player.Position.Z / MapSize);
        var layer = View.mapGroup;
        // World zero is the middle of the picture. At X 256 and Z 0, x is 0.75 and y 0.5, which
        // gives a left of 50 - 480 = -430 percent and a top of -270.
        layer.Style.Left = Length.Percent(50 - x * 100 * MapSize / Shown);
        layer.Style.Top = Length.Percent(50 - y * 100 * MapSize / Shown);
        // The pivot is the player's place, so turning doesn't move him from the middle.
        layer.Style.TransformOrigin = new Length2(Length.Percent(x * 100), Length.Percent(y * 100));
        layer.Style.Rotate = -eye.WorldAngles.Y;
        // With the player at 90 degrees and the camera at 30, the map turns by -30 and the sign by
        // 60.
        View.playerGroup.Style.Rotate = player.WorldAngles.Y - eye.WorldAngles.Y;
    }

    void Draw()
    {
        map = new RenderTarget(Pixels, Pixels, "map");
        painter = new SceneObject("MapPainter").Add<Camera>();
        // Looks straight down on the world's origin, the point that OnUpdate treats as the middle
        // of the picture.
        painter.Transform.SetPose(new Vector3(0, 300, 0), Angles.ToRotation(new Vector3(90, 0, 0)));
        (painter.FlatHeight, painter.Target, painter.Order) = (MapSize, map, -10);
    }
}

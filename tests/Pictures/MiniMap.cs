using PicturesTests.Walking;
using Veyra.Framework.Lib;
using Veyra.Framework.Manager;
using Veyra.Framework.UI;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Modules.UI;
using Veyra.Localization;

namespace PicturesTests;

/// The map around the player: the way to a far place, his arrival there, and the rooms of a house.
public class MiniMap : PictureTest
{
    const int House = 7, Rooms = 900_007;

    string content = "";

    protected override void Build() => content = BuildContent();

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        var start = new Vector3(160, 0.02f, -150);
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(1000, 1, 1000), 0x6E8FA6);
        TestGround.Enter(content, start);
        var map = Wait(Open());
        var hospital = ConfigLoader.StaticLocationMap.Values.First(static place => place.name == "City Hospital").position;
        var moments = new List<Picture>();

        MapManager.SetCustomDestination(hospital);
        while (MapManager.CustomNavPoints.Count == 0)
            Stage.Step(1 / 60d);
        MapManager.LegendControl.UpdateVehicleLegends(start + new Vector3(15, 1, 40));
        Look();
        TestGround.Player.SetPosition(hospital with { Y = 0.02f } + new Vector3(25, 0, 40));
        MapManager.SetMissionDestination(start);
        while (MapManager.MissionNavPoints.Count == 0)
            Stage.Step(1 / 60d);
        MapManager.LegendControl.AddMissionLegend(10014, start);
        Look();

        var corner = MapManager.GetMapPos(TestGround.Player.Transform.Position);
        ConfigLoader.IndoorMapMap[House] = new IndoorMap { id = House, icon = Rooms, mapPos = new Vector2(corner.X - 8, corner.Y - 8), width = 16, height = 16, scale = 100 };
        FlagData.IconDB[Rooms] = "UI/Pictures/Roofs.jpg";
        Wait(EnterHouse());
        Look();
        MapManager.ExitIndoorArea(House);
        MapManager.ClearMissionNavigation();
        Look();
        return Sheet.Of(moments, 2);

        void Look()
        {
            TestGround.Hold("", 0.5, () => map.Update(1 / 60f));
            moments.Add(Cut(Graphics.Read()));
        }
    }

    static async Task<bool> EnterHouse()
    {
        await MapManager.EnterIndoorArea(House);
        return MapManager.IndoorAreaTexture != null;
    }

    static async Task<MiniMapWidget> Open()
    {
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        ControlHooks.Bind();
        await MapManager.CreateInstance();
        MapManager.ReloadMap(1);
        var map = await UIManager.CreateWidget<MiniMapWidget>();
        UIManager.RootView.Add(map!.RootElement!);
        (map.RootElement!.Style.Left, map.RootElement.Style.Top) = (164, 56);
        return map;
    }

    static T Wait<T>(Task<T> task)
    {
        while (!task.IsCompleted)
            Stage.Step(1 / 60d);
        return task.GetAwaiter().GetResult();
    }

    static Picture Cut(Picture picture)
    {
        const int width = 384, height = 216;
        var pixels = new byte[width * height * 4];
        for (var y = 0; y < height; y++)
            picture.Pixels.AsSpan(y * picture.Width * 4, width * 4).CopyTo(pixels.AsSpan(y * width * 4));
        return new Picture(width, height, pixels);
    }
}

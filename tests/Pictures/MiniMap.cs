/*
 * Takes four cuts of the small map in one continuous scene: the route to the hospital among other
 * people, the arrival near it with a mission leading back, the inside of a house, and the street
 * again without the mission's route. Open sets up the managers and the widget. Loops step the
 * stage until a route or texture is there, because the next picture needs it; Look then lets the
 * widget run and adds a cut.
 */
using Engine.Physics;
using PicturesTests.Walking;
using Veyra.Base.Authored;
using Veyra.Config;
using Veyra.Protocol;

namespace PicturesTests;

/// <summary>
/// The map around the player: the route to a far place with team mates and enemies, the arrival there, and the rooms of a house.
/// </summary>
public class MiniMap() : GroundPicture(1000, 1000, 0x6E8FA6)
{
    /// <summary>
    /// The first number joins the area to its row of indoor maps, the second joins that row to its
    /// picture.
    /// </summary>
    const int House = 7, Rooms = 900_007;

    protected override Picture Take()
    {
        Camera.Object.Destroy();
        var start = new Vector3(160, 0.02f, -150);
        TestGround.Enter(content, start);
        var map = Wait(Open());
        var hospital = ConfigLoader.StaticLocationMap.Values.First(static place => place.name == "#市立医院").position;
        var moments = new List<Picture>();

        MapManager.SetCustomDestination(hospital);
        // The route may come some frames after the call; without this wait the picture could lack
        // it.
        while (MapManager.CustomNavPoints.Count == 0)
            Stage.Step(1 / 60d);
        MapManager.LegendControl.UpdateVehicleLegends(start + new Vector3(15, 1, 40));
        Meet(start);
        Look();
        // The height is replaced before the offset is added, so he arrives 25 and 40 units aside,
        // about 47 from the hospital.
        TestGround.Player.SetPosition(hospital with { Y = 0.02f } + new Vector3(25, 0, 40));
        MapManager.SetMissionDestination(start);
        MapManager.LegendControl.AddMissionLegend(10014, hospital);
        while (MapManager.MissionNavPoints.Count == 0)
            Stage.Step(1 / 60d);
        // Moves the mission's mark to its next goal.
        MapManager.LegendControl.AddMissionLegend(10014, start);
        Look();

        var corner = MapManager.GetMapPos(TestGround.Player.Transform.Position);
        // The corner is 8 less than the player's point both ways, so he is in the middle of the 16
        // by 16 square. Row and picture are entered before the area that refers to them.
        ConfigLoader.IndoorMapMap[House] = new IndoorMap
            { id = House, icon = Rooms, mapPos = new Vector2(corner.X - 8, corner.Y - 8), width = 16, height = 16, scale = 100 };
        FlagData.IconDB[Rooms] = "UI/Pictures/Roofs.jpg";
        var house = new Engine.SceneObject("house");
        house.Transform.Position = TestGround.Player.Transform.Position;
        house.Add<BoxCollider>().IsTrigger = true;
        house.Add<IndoorArea>().indoorAreaId = House;
        while (MapManager.IndoorAreaTexture == null)
            Stage.Step(1 / 60d);
        Look();
        house.Destroy();
        // Gives the end of the area a frame to take effect before the next look.
        Stage.Step(1 / 60d);
        MapManager.ClearMissionNavigation();
        Look();
        return Sheet.Of(moments, 2);

        void Look()
        {
            // The widget was made without a panel, so it is updated by hand here, with the time of
            // one frame.
            TestGround.Hold("", 1.2, () => map.Update(1 / 60f));
            moments.Add(Cut(Graphics.Read()));
        }
    }

    /// <summary>Adds two team mates, one of them far away, a wanted player, and a fighter on a roof.</summary>
    static void Meet(Vector3 place)
    {
        const ulong team = 5;
        // The player gets his team before the list is sent, because only players of his own team
        // are shown as mates.
        DataManager.EnterScene(new EnterSceneRes
            { EntityId = 1, SelfInfo = new() { EntityId = 1, BaseInfo = new(), TeamInfo = new() { TeamInfo = new() { TeamId = team } } } });
        DataManager.UpdateFrameData(new FrameDataUpdate
        {
            Npcs = { new() { EntityId = 7, Transform = At(place + new Vector3(-40, 9, 10)),
                GasInfo = new() { GameplayFlagList = { new GameplayFlagProto { Flag = 289, Stack = 1 } } } } },
        }, false);
        MapManager.LegendControl.UpdatePedLegends(new GetAllPlayerInfoRes
        {
            PlayerInfo =
            {
                new() { EntityId = 2, TeamId = team, BaseInfo = new() { Name = "Ada" }, Transform = At(place + new Vector3(-15, 0, 25)) },
                new() { EntityId = 3, TeamId = team, BaseInfo = new() { Name = "Ben" }, Transform = At(place + new Vector3(200, 0, -150)) },
            },
        }.PlayerInfo);
        EventManager.SendEvent(MapEvents.UpdateWantedPlayerLegend,
            new WorldWantedInfo { WantedList = { new() { RoleId = 4, Positions = At(place + new Vector3(25, 0, -25)).Position } } });
    }

    static TransformSnapShot At(Vector3 place) => new() { Position = new() { X = place.X, Y = place.Y, Z = place.Z }, Rotate = new() };

    static async Task<MiniMapWidget> Open()
    {
        await DataManager.CreateInstance();
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        ControlHooks.Bind();
        await MapManager.CreateInstance();
        MapManager.ReloadMap(1);
        var map = await UIManager.CreateWidget<MiniMapWidget>();
        UIManager.RootView.Add(map!.RootElement!);
        map.RootElement!.Style.Left = 164;
        map.RootElement.Style.Top = 56;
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
        // Rows are copied singly because the two pictures differ in width: row 1 starts at
        // picture.Width * 4 in the source and at 384 * 4 = 1536 here. The source needs at least
        // 384 by 216 pixels.
        for (var y = 0; y < height; y++)
            picture.Pixels.AsSpan(y * picture.Width * 4, width * 4).CopyTo(pixels.AsSpan(y * width * 4));
        return new Picture(width, height, pixels);
    }
}

/*
 * Sets marks of several kinds around the player and returns the picture of them. Take enters the
 * ground and steps the stage until Open has finished, so that loading can go on between frames.
 * Open creates the managers before the panels, then sends the subtitle, the world's data, the tags
 * and the legends. Before the picture is read, discs and distances are checked against the box of
 * the subtitle.
 */
using PicturesTests.Walking;
using Veyra.Protocol;
using Xunit;

namespace PicturesTests;

/// <summary>
/// Marks of the server in the world, with the distance to the player's goal, which lies ahead, behind and beside him. The mark of the one
/// behind him is above the subtitle.
/// </summary>
public class MapMarks() : GroundPicture(200, 200, 0x8C97A3)
{
    protected override Picture Take()
    {
        Camera.Object.Destroy();
        TestGround.Enter(content, new Vector3(0, 0.02f, -5));
        for (var opening = Open(); !opening.IsCompleted;)
            Stage.Step(1 / 60d);
        Stage.Pass(1);
        var words = UIManager.RootView.Find("txtpro-subtitles")!.WorldBox;
        Assert.All(UIManager.RootView.Walk().Where(static element => element.HasClass("mark-distance") || element.HasClass("mark-disc")),
            mark => Assert.False(mark.WorldBox.Overlaps(words)));
        return Graphics.Read();
    }

    static async Task Open()
    {
        await DataManager.CreateInstance();
        await UIManager.CreateInstance();
        await LocalizationManager.CreateInstance();
        ControlHooks.Bind();
        await MapManager.CreateInstance();
        MapManager.ReloadMap(1);
        await UIManager.Open<NavHudPanel>();
        await UIManager.Open<SubtitlesPanel>();
        MuiUtil.ShowNewSubtitles(
            new SubtitlesInfo(1, "Kira down the street has the best lemonade in town. Take two and come to the water.", 9));
        // Tag 2 has no position of its own, only entity 9, so the area with this id is sent before
        // the tags.
        DataManager.UpdateFrameData(new FrameDataUpdate
        {
            AreaTriggerList = { new() { EntityId = 9, Transform = new() { Position = new() { X = 2, Z = 3 }, Rotate = new() },
                AreaShape = new() { Cylinder = new() { Radius = 2, Height = 3 } } } },
        }, false);
        MapManager.UpdateTagInfo(new PlayerTagProto
        {
            TagInfoList =
            {
                new() { TagUnique = 1, MapType = MapType.World, TagType = TagType.Position, Pos = new() { X = -2.5f, Z = 1 }, IconType = 10,
                    IconColor = 2 },
                new() { TagUnique = 2, MapType = MapType.World, TagType = TagType.Entity, EntityId = 9, IconType = 51, IconColor = 3 },
                new() { TagUnique = 3, MapType = MapType.MiniMap, TagType = TagType.Position, Pos = new() { X = 2, Y = 1, Z = 3 },
                    IconType = 10014 },
            },
        });
        // The player stands at z = -5, so the mission lies 35 units behind him; the vehicle is 60
        // units to his side.
        MapManager.LegendControl.AddMissionLegend(1, 10060, new Vector3(4, 3, -40));
        MapManager.LegendControl.UpdateVehicleLegends(new Vector3(60, 1, 0));
        MapManager.LegendControl.OnLateUpdate();
    }
}

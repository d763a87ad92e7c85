using Engine.Input;
using PicturesTests.Walking;
using Veyra.Config;
using Xunit;

namespace PicturesTests;

/// <summary>
/// The map of the whole screen, zoomed out and in as far as possible, on three screens. The last one is wider than the map's picture. Four
/// jobs begin at the hospital, and one each in the middle of a park and of the promenade, where their names are.
/// </summary>
public class LargeMap() : GroundPicture(1000, 1000, 0x6E8FA6)
{
    protected override Picture Take()
    {
        Camera.Object.Destroy();
        TestGround.Enter(content, new Vector3(160, 0.02f, -150));
        for (var opening = Open(); !opening.IsCompleted;)
            Stage.Step(1 / 60d);
        var moments = new List<Picture>();
        foreach (var away in new[] { -1, 1 })
            foreach (var (width, height) in new[] { (1280, 720), (1920, 1080), (2520, 1080) })
            {
                ((OpenGlDrawer)Stage.Drawer).ScreenSize = new Vector2(width, height);
                Stage.Run(0.2f);
                for (var turn = 0; turn < 30; turn++)
                {
                    Devices.Feed(new InputEvent(InputKind.Wheel) { Position = new Vector2(width, height) / 2,
                        Amount = new Vector2(0, away) });
                    Stage.Step();
                }
                CheckNamesOfAreas();
                moments.Add(Graphics.Read().Resized(640, 360));
            }
        return Sheet.Of(moments, 3);
    }

    static void CheckNamesOfAreas()
    {
        Assert.True(UIManager.TryGetPanel<MapPanel>(PanelEnum.Map, out var map));
        var marks = map!.RootElement!.Walk().Where(static element => element.HasClass("point"))
            .ToLookup(static mark => mark.HasClass("area"));
        foreach (var name in marks[true].Select(static area => area.Find("txt-name")!).Where(static name => name.Resolved.Opacity > 0))
            Assert.DoesNotContain(marks[false], mark => mark.Children[1].WorldBox.Overlaps(name.WorldBox));
    }

    static async Task Open()
    {
        const int job = 17;
        await PlayHud.Open();
        var places = ConfigLoader.StaticLocationMap.Values;
        string[] jobs = ["#椴树公园", "#滨海步道", .. Enumerable.Repeat(ConfigLoader.StaticLocationMap[1].name, 4)];
        for (var i = 0; i < jobs.Length; i++)
            MapManager.LegendControl.AddMissionLegend((ulong)i + 1, job, places.First(place => place.name == jobs[i]).position,
                $"Job {i + 1}");
        await UIManager.Open<MapPanel>();
    }
}

using Engine.Assets;
using Engine.Input;
using PicturesTests.Walking;
using Veyra.Play.Workshop;
using Veyra.Play.Workshop.Grounds;

namespace PicturesTests;

/// <summary>
/// The grounds of the workshop: its user at the wheel on his own roads, the menu with the question about unsaved work, a square full of
/// people, rows of cars, and a track with ramps.
/// </summary>
public class TestGrounds : PictureTest
{
    RoadWorkshop workshop = null!;

    /// <summary>Cars and people choose their ways at random.</summary>
    protected override int Tolerated => 60;

    protected override void Build()
    {
        AssetStore.Open("Content", new ContentFolder(BuildContent()));
        AssetStore.Default.LoadNow("Layers.asset").Get<LayerTable>()?.Define();
        Engine.Physics.PhysicsWorld.RunIn(GameLoop.Current);
        Camera.Object.Destroy();
        workshop = AssetStore.Default.LoadNow("Workshop.prefab").Get<Template>()!.Instantiate().Get<RoadWorkshop>()!;
        Stage.Step();
        workshop.Open(CitySim.Workshop.Grounds.RoadGrid.Make(new() { SquareCount = 3 }));
    }

    protected override Picture Take()
    {
        var pictures = new List<Picture>();
        Stage.Pass(workshop.Drive());
        Keep(4);
        Assert.True(workshop.Player!.PutCar(0, new Vector3(2, 0.3f, -40)));
        Devices.Feed(new InputEvent(InputKind.KeyDown, (int)Key.W));
        Keep(2);
        Assert.InRange(workshop.Player.Speed, 20, 90);
        Devices.Feed(new InputEvent(InputKind.KeyUp, (int)Key.W));
        Stage.Pass(workshop.Drive());
        workshop.OpenGround(GroundKind.All[0], new CitySim.Workshop.Grounds.RoadGridSettings { SquareCount = 3 });
        Assert.False(EscapeKey.MayLeave!());
        workshop.Menu.Show(true);
        Keep(0.5f);
        Assert.True(workshop.TakeBack() && workshop.TakeBack());
        foreach (var kind in GroundKind.All.Where(static kind => kind.Ground != null && kind.Ground != typeof(CityGround)))
        {
            workshop.OpenGround(kind, Activator.CreateInstance(kind.Settings)!);
            Stage.Pass(2);
            Keep(1);
            Assert.True(workshop.TakeBack());
        }
        return Sheet.Of(pictures, 2);

        void Keep(float seconds)
        {
            Stage.Pass(seconds);
            pictures.Add(Graphics.Read().Resized(960, 540));
        }
    }
}

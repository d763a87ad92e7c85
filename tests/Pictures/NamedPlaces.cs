using PicturesTests.Walking;
using Veyra.Play.Matches;

namespace PicturesTests;

/// <summary>The names over the rings of a loot run and a race, and the card of a shop on the large map.</summary>
public class NamedPlaces : CoursePicture
{
    /// <summary>Row of the table LegendType for shops.</summary>
    const int Shop = 1;

    static readonly Vector3 start = new(160, 0.02f, -150);

    protected override Picture Take()
    {
        Camera.Object.DestroyNow();
        TestGround.Box(new Vector3(0, -0.5f, 0), new Vector3(1000, 1, 1000), 0x6E8FA6);
        TestGround.Enter(content, start);
        TestGround.WaitFor(PlayHud.Open());
        foreach (var (prefab, entrance, aside) in new[] { ("Matches/Entrance.prefab", 1, -3.5f), ("Matches/Start.prefab", 2, 3.5f) })
            TestGround.WaitFor(PutRing(prefab, entrance, start + new Vector3(aside, 0, 11)));
        // A name that was shown and then hidden leaves nothing in the picture.
        var gone = ShowName(new SceneObject("gone") { Transform = { Position = start + new Vector3(0, 0, 3) } }, 1);
        TestGround.WaitFor(gone);
        See();
        gone.Result.RootElement!.Style.Visibility = Engine.Interface.Visibility.Hidden;
        var pictures = new List<Picture> { See() };
        TestGround.WaitFor(UIManager.Open<MapPanel>());
        EventManager.SendEvent(MapEvents.MapSelectType, Shop, 0, false);
        pictures.Add(See());
        return Sheet.Of(pictures, 1);
    }

    static async Task PutRing(string prefab, int entrance, Vector3 place)
    {
        var ring = await LoaderManager.InstantiateAsync(prefab, place, System.Numerics.Quaternion.Identity, Vector3.One, null);
        await ShowName(ring!, entrance);
    }

    static async Task<MissionEntryWidget> ShowName(SceneObject ring, int entrance)
    {
        var name = await UIManager.CreateWidget<MissionEntryWidget>();
        name!.SetMissionData(entrance);
        await RingTrigger.ShowCard(ring, name, 3.5f);
        return name;
    }

    static Picture See()
    {
        Stage.Pass(0.8f);
        return Graphics.Read().Resized(960, 540);
    }
}

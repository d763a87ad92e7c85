/*
 * Loads the level-of-detail files of the city and draws their contents in batches. Build picks one
 * level for each group by its distance from the eye, and Add sorts the things of that level by
 * mesh and material. The choice is made once, for the fixed View. Later, each rendering draws
 * every batch with one instanced call.
 */
using Engine.Assets;
using Veyra.WorldScene;

namespace PicturesTests;

/// The same street as at noon, but drawn from the files by which the game streams it.
public class StreetTiles : CityPicture
{
    readonly Dictionary<(string, string), (Mesh Mesh, Material Material, List<Matrix4x4> Places)> batches = [];

    protected override string Template => "Scene/City/Prefab/City_Design.prefab";

    protected override (Vector3, Vector3) View => (new Vector3(-169.4f, 2.4f, -227), new Vector3(-163, 4, -170));

    protected override void Build()
    {
        base.Build();
        var store = AssetStore.Default;
        foreach (var address in store.Source.List("Scene/City/Lods/"))
            foreach (var group in store.LoadNow(address).Get<LodInstance>()!.instances)
                if (LevelOf(group) is { } level)
                    foreach (var thing in level.instances)
                        Add(store, thing);
        Camera.BeginRendering += _ =>
        {
            foreach (var (mesh, material, places) in batches.Values)
                Graphics.DrawInstanced(mesh, 0, material, System.Runtime.InteropServices.CollectionsMarshal.AsSpan(places));
        };
    }

    /// <summary>
    /// Height falls from 1 at the eye to 0 at 1024 metres, measured on the ground: 256 metres away
    /// it is 0.75. The first level with a threshold below that wins, so levels must be sorted from
    /// fine to coarse. With none, the group is left out.
    /// </summary>
    LodContentInstance? LevelOf(LodGroupInstance group)
    {
        var away = group.bounds.Center - View.Item1;
        var height = 1 - new Vector2(away.X, away.Z).Length() / 1024;
        return Array.Find(group.lods, level => level.screenRelativeTransitionHeight < height);
    }

    void Add(AssetStore store, EntityInstance thing)
    {
        var key = (thing.meshGUID, thing.materialGUID[0]);
        if (!batches.TryGetValue(key, out var batch))
            batches[key] = batch = (
                store.LoadNow($"Scene/City/Mesh/{thing.meshGUID}.asset").Get<Mesh>()!,
                store.LoadNow($"Scene/City/Material/{thing.materialGUID[0]}.mat").Get<Material>()!, []);
        // The tuple is a copy, but its list is the one in the dictionary, so the place arrives
        // there.
        batch.Places.Add(thing.matrix);
    }
}

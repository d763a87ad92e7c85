/*
 * Writes the assets of the airport scene: meshes, one timeline for each film, and a prefab that
 * ties them together. Make hands the meshes and timelines to the output first, then serializes a
 * tree of anonymous objects as the prefab; the static methods below it each build one kind of node
 * or component for that tree. Nodes refer to one another by path, such as Player/StandIn/Man, and
 * to assets by file name, so renaming a node or mesh means changing the strings that point to it.
 */
using System.Text.Json;
using City.Films;

namespace City.Airport;

/// <summary>
/// Makes the airport hall, where new players create their character, and the films that play there. The player walks from left to right:
/// from the gate past the photo booth and through security to the mirrors. The hall stands far above the city and out of its sight.
/// </summary>
public sealed class AirportRecipe : IRecipe
{
    const string Folder = "Prefab/CreateRole";

    public void Make(IOutput output)
    {
        var hall = new Hall();
        output.AddMesh($"{Folder}/Hall.mesh", hall.Draw());
        output.AddMesh($"{Folder}/Plane.mesh", Hall.DrawPlane());
        output.AddMesh($"{Folder}/Light.mesh", Hall.DrawLight());
        // Outside.All is a lazy iterator that builds a mesh for each thing. The array runs it
        // once, although the things are needed twice: here for the meshes and below for the nodes
        // under Outside.
        var outside = Outside.All().ToArray();
        foreach (var thing in outside)
            output.AddMesh($"{Folder}/{thing.Name}.mesh", thing.Mesh);
        foreach (var film in Films.All)
            output.AddText($"{Folder}/{film.Name}.asset", JsonSerializer.Serialize(film.Describe()), "data");
        // The member names of the anonymous objects become the keys of the prefab, so renaming one
        // changes the format. Hall stands at the default place, which makes coordinates in the
        // Hall class equal to those in this prefab. Red and Green hang the same Light mesh at the
        // same spot; Red starts active and Green inactive, and the SecurityCheck film has a track
        // for each. The mask 1 << 5 is 32, so the Photo camera has bit 5 alone set.
        output.AddText($"{Folder}/CreateRole.prefab", JsonSerializer.Serialize(new
        {
            name = "CreateRole", layer = "UI", position = new[] { 0, 2000, 0 },
            components = new[] { Scheduler() },
            children = new object[]
            {
                Shown("Hall", default), Shown("Plane", new Vector3(-32, .2f, -26)),
                Shown("Red", Hall.Arch, "Light", colors: Paints.RearLight),
                Shown("Green", Hall.Arch, "Light", isActive: false, colors: 0x58C98B),
                new
                {
                    name = "Player", components = new[] { new Dictionary<string, object> { ["$type"] = "BodyPartsMap" } },
                    children = new[] { new { name = "StandIn", children = new[] { StandIn("Man"), StandIn("Woman") } } },
                },
                Stage("FaceStage", Hall.Booth, "Face", new Vector3(-.20f, 1.60f, 1.32f), new Vector3(-.20f, 1.535f, 0), 30),
                Stage("ClothesStage", Hall.Mirror, "Clothes", new Vector3(-.62f, 1.35f, 3.9f), new Vector3(-.62f, .90f, 0), 34),
                new { name = "Photo", active = true, position = Film.Numbers(Hall.Booth),
                    components = new object[] { new Dictionary<string, object>
                        { ["$type"] = "Camera", ["IsEnabled"] = false, ["FieldOfView"] = 28, ["Far"] = 40, ["Order"] = -1,
                            ["Clear"] = "Color",
                            ["Background"] = "#B9C4C8", ["CullingMask"] = 1 << 5 } } },
                Passenger(new Vector3(-14.2f, 0, -2.2f), 196), Passenger(new Vector3(-8.9f, 0, -3.3f), 128),
                Passenger(new Vector3(5.2f, 0, -3.4f), 72), Passenger(new Vector3(18.6f, 0, -3), 300),
                new { name = "Outside", children = outside.Select(static thing =>
                    Shown(thing.Name, thing.Place, turn: thing.Turn, colors: thing.Colors)).ToArray() },
                new { name = "Cameras", children = Films.All.SelectMany(static film => film.Cameras()).ToArray() },
                new { name = "Films", children = Films.All.Select(Player).ToArray() },
            },
        }), "template");
    }

    /// <summary>
    /// The values are paths to nodes that Make names, such as the Face camera within FaceStage, so
    /// both sides must change together.
    /// </summary>
    static Dictionary<string, object> Scheduler()
    {
        var scheduler = new Dictionary<string, object>
        {
            ["$type"] = "RoleCreateScheduler", ["playerTrans"] = "Player", ["profilePhotoCamera"] = "Photo",
            ["faceCreateVirtualCamera"] = "FaceStage/Face", ["clothesCreateVirtualCamera"] = "ClothesStage/Clothes",
            ["clothEditAnimatorController_male"] = "Animation/Transitions/Player/BaseMove.asset",
            ["clothEditAnimatorController_female"] = "Animation/Transitions/Player_Female/BaseMove.asset",
        };
        // The key is the film's name with a small first letter, followed by Timeline: Landing
        // gives landingTimeline, which points to Films/Landing. The name may not be empty, because
        // Name[0] is read.
        foreach (var film in Films.All)
            scheduler[$"{char.ToLowerInvariant(film.Name[0])}{film.Name[1..]}Timeline"] = $"Films/{film.Name}";
        return scheduler;
    }

    /// <summary>Returns a place where the player stands, with a camera that looks at the player.</summary>
    static object Stage(string name, Vector3 place, string camera, Vector3 eye, Vector3 target, float lens) => new
    {
        name, position = Film.Numbers(place), children = new[] { Film.Camera(camera, eye, target, lens) },
    };

    /// <summary>Returns the object that plays the film, with its actors and cameras.</summary>
    static object Player(Film film)
    {
        var cameras = film.CameraNames();
        // Copying the cameras keeps the five fixed actors out of References, which gets the
        // dictionary of cameras itself. The fixed keys are the names of the tracks in the films.
        var actors = new Dictionary<string, string>(cameras)
            { ["Man"] = "Player/StandIn/Man", ["Woman"] = "Player/StandIn/Woman", ["Red"] = "Red", ["Green"] = "Green",
                ["Plane"] = "Plane" };
        return new
        {
            name = film.Name,
            components = new[]
            {
                new Dictionary<string, object>
                    { ["$type"] = "TimelinePlayer", ["Asset"] = $"{Folder}/{film.Name}.asset", ["Actors"] = actors,
                        ["References"] = cameras },
                new Dictionary<string, object>
                    { ["$type"] = "RoleReplaceTrackBindings", ["sourceList"] = new[] { "Player/StandIn/Man", "Player/StandIn/Woman" } },
            },
        };
    }

    static object Passenger(Vector3 place, float turn) => new
    {
        name = "Passenger", position = Film.Numbers(place), angles = new[] { 0, turn, 0 },
        components = new[] { new Dictionary<string, object>
        {
            ["$type"] = "RandomNpcAppearance", ["Man"] = "Prefab/Character/Base/Timeline_Player_Male.prefab",
            ["Woman"] = "Prefab/Character/Base/Timeline_Player_FeMale.prefab",
        } },
    };

    static object StandIn(string name) =>
        new { name, components = new[] { new Dictionary<string, object> { ["$type"] = "LayerPlayer" } } };

    /// <summary>
    /// Without a mesh name the node's own name picks the file, so Hall shows Hall.mesh, while Red
    /// and Green both ask for Light. A colour is written as six hexadecimal digits, padded with
    /// zeros: 0x58C98B gives #58C98B. Without colours the palette is an empty array.
    /// </summary>
    static object Shown(string name, Vector3 place, string? mesh = null, bool isActive = true, float turn = 0,
        params int[] colors) => new
    {
        name, active = isActive, position = Film.Numbers(place), angles = new[] { 0, turn, 0 },
        components = new[] { new Dictionary<string, object>
            { ["$type"] = "MeshRenderer", ["Mesh"] = $"{Folder}/{mesh ?? name}.mesh",
                ["Palette"] = colors.Select(static color => $"#{color:X6}").ToArray() } },
    };
}

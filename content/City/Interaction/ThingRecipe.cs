/*
 * Turns the entries of ThingKind.All into files through the given output: a template for each
 * kind, the meshes that it shows, a list of assets and a table of properties. Make goes through
 * the kinds; for each, MakeTemplate builds a tree of nodes and hands whatever has to be drawn to
 * Show, which writes the mesh and leaves its address in the node. Template and asset list are tied
 * by text alone: both build the path from Folder and the kind's name, so they must change
 * together.
 */
using System.Text.Json;

namespace City.Interaction;

/// <summary>
/// Makes the template of each kind of thing, the list in which the game finds it, and the file from which the server learns its rules.
/// </summary>
public sealed class ThingRecipe : IRecipe
{
    const string Folder = "Things";

    /// <summary>Flags of all things that have a mesh.</summary>
    public static IEnumerable<int> Flags => WithMesh.Select(static kind => kind.AssetFlag);

    /// <summary>
    /// A kind whose AssetFlag is zero or less still gets a template and an entry in
    /// ThingKinds.json, but it is absent from the asset list and from Flags.
    /// </summary>
    static IEnumerable<ThingKind> WithMesh => ThingKind.All.Where(static kind => kind.AssetFlag > 0);

    public void Make(IOutput output)
    {
        // Kinds that share a number give one fault for the whole group: with the numbers 4, 7 and
        // 4, one message joins the names of both kinds numbered 4.
        foreach (var kinds in ThingKind.All.GroupBy(static kind => kind.Id).Where(static kinds => kinds.Count() > 1))
            output.Fault("City/Interaction/ThingKind.cs", 0,
                $"{string.Join(" and ", kinds.Select(static kind => kind.Name))} have the same number {kinds.Key}");
        foreach (var kind in ThingKind.All)
            output.AddText($"{Folder}/{kind.Name}.prefab", MakeTemplate(output, kind).Write(), "template");
        output.AddText("Config/AssetConfig/SO_ThingDB.asset", JsonSerializer.Serialize(new Dictionary<string, object>
        {
            ["$type"] = "SOCfgFlagAssets",
            ["AllAssetData"] = WithMesh.Select(static kind => new
                { flag = new { id = kind.AssetFlag }, assetPath = $"{Folder}/{kind.Name}.prefab" }),
        }), "data");
        WorkTimelines.Add(output);
        Recipes.Add(output);
        // Draw is a delegate, which JSON can't hold, so HasLooks records whether there is one. The
        // other keys are the names of ThingKind's members, so renaming a member changes the file.
        output.AddText("Config/Data/ThingKinds.json", JsonSerializer.Serialize(ThingKind.All.Select(static kind => new
        {
            kind.Id, kind.Name, kind.AssetFlag, kind.Guid, kind.Flags, kind.Reach, kind.Seconds, kind.DropGroup, kind.Pause,
            kind.Supplies, kind.Health, kind.DamageStages,
            HasLooks = kind.Draw != null,
        })));
    }

    static Node MakeTemplate(IOutput output, ThingKind kind)
    {
        var root = new Node(kind.Name) { Layer = "Sundries" };
        if (kind.Draw != null)
            Show(output, root, kind.Name, kind.Draw);
        if (kind.Solid is { } solid)
            root.With("BoxCollider", ("Center", solid.Center), ("Size", solid.Size));
        if (kind.Script != null)
            root.With(kind.Script);
        if (kind.Actor != null)
            root.With("InitialActorConfig", ("actorModelBaseList", new[] { $"Config/ActorConfig/{kind.Actor}.asset" }));
        if (kind.Stand is { } stand)
            root.Hold(new Node("CasterRoot", stand.Place, new Vector3(0, stand.Turn, 0)));
        // The camera shows the thing at the right of the screen, because a list covers the left.
        if (kind.Compartments.Length > 0)
            root.Hold(new Node("Compartments").Hold(kind.Compartments.Select(static (place, i) => new Node($"attach{i + 1}", place))),
                new Node("VCam", new Vector3(0.62f, 1.15f, 2.5f), new Vector3(2, 180, 0)));
        // The mesh is named after the kind and the part together. Part names must therefore differ
        // within a kind, and "Samples" or "Glow" would clash with the meshes made below.
        foreach (var part in kind.Parts)
            root.Hold(Show(output, new Node(part.Name, part.Hinge, new Vector3(part.Rest, 0, 0)), $"{kind.Name}{part.Name}", part.Draw)
                .With("FlaggedPart", ("Flag", part.Flag), ("Turned", part.Turned), ("Away", part.Away), ("Duration", part.Seconds),
                    ("OpenSound", part.Sound), ("CloseSound", part.Back)));
        root.Hold(kind.Displays.Select(static (display, i) => new Node($"Display{i}", display.Place, display.Turn).With("ItemDisplay")));
        if (kind.Samples != null)
            root.Hold(Show(output, new Node("Samples"), $"{kind.Name}Samples", kind.Samples));
        // Either a glow or running nodes are enough to need a switch. Its contents start inactive,
        // and the path in Shown must match the names of both nodes.
        if (kind.Glow != null || kind.Running.Length > 0)
        {
            var on = new Node("On") { Active = false }.Hold(kind.Running);
            root.Hold(new Node("Switch")
                .With("FlaggedPart", ("Shown", "Switch/On"), ("OpenSound", "Item_Clink"), ("CloseSound", "Item_Clink"))
                .Hold(kind.Glow == null ? on : Show(output, on, $"{kind.Name}Glow", kind.Glow)));
        }
        if (kind.Zone is { } zone)
            root.Hold(zone);
        // The collider sits on a child, so that hiding Barrier/Shut leaves the node with the
        // FlaggedPart in place. The child takes the root's layer explicitly.
        if (kind.Barrier is { } barrier)
            root.Hold(new Node("Barrier").With("FlaggedPart", ("Hidden", "Barrier/Shut"))
                .Hold(new Node("Shut") { Layer = root.Layer }.With("BoxCollider", ("Center", barrier.Center), ("Size", barrier.Size))));
        return root;
    }

    static Node Show(IOutput output, Node node, string name, Action<Shaper> draw)
    {
        var shaper = new Shaper();
        draw(shaper);
        var address = $"{Folder}/{name}.mesh";
        output.AddMesh(address, Occlusion.Bake(shaper.ToMesh(), reach: 0.15f));
        return node.With("MeshRenderer", ("Mesh", address));
    }
}

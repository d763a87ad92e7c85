using System.Runtime.InteropServices;
using CitySim.Roads.Records;
using Engine.Drawing;

namespace CitySim.Crowd.Doors;

/// <summary>Animates the doors of houses when people come and go. Closed doors are part of the houses.</summary>
public sealed class DrawnDoors
{
    /// <summary>Distance in metres between a person and a door at which the door begins to open.</summary>
    const float Opens = 2.3f;

    /// <summary>Distance in metres between a person and a door at which the door is fully open.</summary>
    const float Open = 1.4f;

    /// <summary>Angle of a fully open door in radians.</summary>
    const float Widest = 1.5f;

    /// <summary>Share of the full angle by which a door turns per second.</summary>
    const float Speed = 2.2f;

    readonly DoorCatalogue catalogue;
    readonly MovingCopies openings, wings;

    readonly List<Door> used = [];

    public DrawnDoors(DoorCatalogue catalogue)
    {
        this.catalogue = catalogue;
        Root = new SceneObject("Doors");
        openings = Add(catalogue.Opening);
        wings = Add(catalogue.Wing);
    }

    /// <summary>A door in use. Open and Wanted are shares of the full angle, from 0 to 1.</summary>
    record struct Door(int Node, float Open, float Wanted);

    /// <summary>Scene object that holds the doors: switch it off to hide them, destroy it to remove them.</summary>
    public SceneObject Root { get; }

    public void Clear()
    {
        openings.Clear();
        wings.Clear();
        foreach (ref var door in CollectionsMarshal.AsSpan(used))
            door.Wanted = 0;
    }

    /// <summary>Opens the door at the node for a person at this place. Does nothing if the node is no door.</summary>
    public void Use(PedestrianGraph graph, int node, Vector3 person)
    {
        if (graph[node].Type != PedestrianNodeType.House)
            return;
        var distance = Vector3.Distance(person, PlaceOf(graph[node]));
        if (distance > Opens)
            return;
        var at = used.Count - 1;
        while (at >= 0 && used[at].Node != node)
            at--;
        if (at < 0)
            used.Add(new Door(node, 0, 0));
        ref var door = ref CollectionsMarshal.AsSpan(used)[at < 0 ? ^1 : at];
        door.Wanted = MathF.Max(door.Wanted, MathF.Min((Opens - distance) / (Opens - Open), 1));
    }

    public void Draw(PedestrianGraph graph, float seconds)
    {
        var eye = Camera.Main?.Transform.Position ?? default;
        for (var i = used.Count - 1; i >= 0; i--)
        {
            ref var door = ref CollectionsMarshal.AsSpan(used)[i];
            door.Open += Math.Clamp(door.Wanted - door.Open, -Speed * seconds, Speed * seconds);
            var at = PlaceOf(graph[door.Node]);
            if (door is { Open: <= 0, Wanted: <= 0 })
                used.RemoveAt(i);
            else if (Vector3.Distance(at, eye) < openings.Reach)
                Add(Matrix4x4.CreateRotationY(graph[door.Node].Heading * Angles.ToRadians) * Matrix4x4.CreateTranslation(at), door.Open);
        }
    }

    void Add(in Matrix4x4 place, float share)
    {
        openings.Add(new MovingCopy(place));
        var turn = Matrix4x4.CreateRotationY(share * share * (3 - 2 * share) * Widest);
        wings.Add(new MovingCopy(turn * Matrix4x4.CreateTranslation(catalogue.Hinge, 0, 0) * place));
    }

    Vector3 PlaceOf(in PedestrianNodeData node) => node.Position + node.Ahead * catalogue.Outside;

    MovingCopies Add(MeshLevel[] levels)
    {
        var copies = new SceneObject("copies", Root.Transform).Add<MovingCopies>();
        copies.Levels = levels;
        copies.Shadows = ShadowMode.None;
        return copies;
    }
}

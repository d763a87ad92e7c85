using System.Text.Json.Serialization;
using System.Text.Json;

namespace City.Vehicles;

/// <summary>An object of a template. Its properties have the names of the template file.</summary>
sealed class Node
{
    static readonly JsonSerializerOptions json = new()
    {
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull, PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
    };

    readonly List<Dictionary<string, object>> components = [];
    readonly List<Node> children = [];

    internal Node(string name, Vector3 place = default, Vector3 turn = default)
    {
        Name = name;
        Position = place == default ? null : Numbers(place);
        Angles = turn == default ? null : Numbers(turn);
    }

    public string Name { get; }

    public string? Tag { get; init; }

    public string? Layer { get; init; }

    public bool? Active { get; init; }

    /// <summary>Scale along each axis.</summary>
    internal Vector3 Size { get; init; } = Vector3.One;

    public float[]? Scale => Size == Vector3.One ? null : Numbers(Size);

    public float[]? Position { get; }

    public float[]? Angles { get; }

    public IReadOnlyList<Dictionary<string, object>>? Components => components.Count > 0 ? components : null;

    public IReadOnlyList<Node>? Children => children.Count > 0 ? children : null;

    /// <summary>Adds a component. Vectors become lists of numbers; fields with null keep their default.</summary>
    internal Node With(string type, params (string Field, object? Value)[] fields)
    {
        var component = new Dictionary<string, object> { ["$type"] = type };
        foreach (var (field, value) in fields)
            if (value != null)
                component[field] = value is Vector3 vector ? Numbers(vector) : value;
        components.Add(component);
        return this;
    }

    internal Node Hold(params IEnumerable<Node?> nodes)
    {
        children.AddRange(nodes.OfType<Node>());
        return this;
    }

    /// <summary>Returns the path from here to the object with a name, or null if there is none.</summary>
    internal string? PathOf(string name) => children.Select(child => child.Name == name ? name
        : child.PathOf(name) is { } path ? $"{child.Name}/{path}" : null).FirstOrDefault(static path => path != null);

    /// <summary>Returns the paths from here to all objects below that have a component of the type, in the order of the tree.</summary>
    internal IEnumerable<string> PathsOf(string type) => children.SelectMany(child =>
        (child.components.Exists(component => type.Equals(component["$type"])) ? [child.Name] : Array.Empty<string>())
            .Concat(child.PathsOf(type).Select(path => $"{child.Name}/{path}")));

    internal string Write() => JsonSerializer.Serialize(this, json);

    static float[] Numbers(Vector3 vector) => [vector.X, vector.Y, vector.Z];
}

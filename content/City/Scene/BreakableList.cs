using System.Text.Json;
using CitySim.Props;

namespace City.Scene;

/// <summary>
/// Numbers the breakable things of the city, and writes the file from which the simulation learns how each breaks and what remains of it.
/// </summary>
sealed class BreakableList(IOutput output)
{
    const string Folder = "City/Props";

    static readonly JsonSerializerOptions json = new()
    {
        Converters = { new PlaceConverter() }, DefaultIgnoreCondition = System.Text.Json.Serialization.JsonIgnoreCondition.WhenWritingNull,
    };

    readonly List<object> kinds = [];
    int last;

    /// <summary>
    /// Returns the number of the first of the model's places; each that follows has the next lower number. Returns null if the model can't
    /// break.
    /// </summary>
    internal int? Add(Model model)
    {
        if (Array.Find(Breakable.All, kind => kind.Whole.Name == model.Name) is not { } kind)
            return null;
        var first = last - 1;
        last -= model.Places.Length;
        var levels = new List<object>();
        for (var i = 0; i < model.Levels.Length; i++)
            levels.Add(AddMesh($"{model.Name}.{i}", kind.MakePiece((Detail)i), model.Levels[i].Until));
        kinds.Add(new
        {
            model.Name, kind.Mass, kind.Light, kind.HasSignals, kind.Effect, kind.Sound,
            Radius = MathF.Min(kind.Solids[0].Size.X, kind.Solids[0].Size.Z) / 2,
            Reach = MathF.Max(kind.Solids[0].Size.X - kind.Solids[0].Size.Z, 0) / 2,
            Solids = kind.Solids.Select(static solid => new { solid.Center, solid.Size, solid.Radius }),
            Piece = levels, Foot = kind.MakeFoot() is { } left ? new[] { AddMesh($"{model.Name}.Foot", left, 40) } : [],
            First = first, Places = model.Places.SelectMany(static place => new[] { place.Position.X,
                place.Position.Y, place.Position.Z, place.Turn }),
        });
        return first;
    }

    internal void Write() => output.AddText(PropCatalogue.Path,
        JsonSerializer.Serialize(new Dictionary<string, object> { ["$type"] = nameof(PropCatalogue), ["Kinds"] = kinds }, json), "data");

    object AddMesh(string name, MeshData mesh, float until)
    {
        output.AddMesh($"{Folder}/{name}.asset", mesh);
        return new { Mesh = $"{Folder}/{name}.asset", Until = until };
    }
}

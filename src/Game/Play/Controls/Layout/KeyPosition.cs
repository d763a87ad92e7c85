using System.Text.Json.Serialization;

namespace Veyra.Play.Controls;

/// <summary>
/// Edges of a button on a canvas 1080 high. This program uses only Left and Top; the others are stored for other readers.
/// </summary>
public readonly record struct KeyPosition(
    [property: JsonRequired] float Left, [property: JsonRequired] float Top,
    [property: JsonRequired] float Right, [property: JsonRequired] float Bottom);

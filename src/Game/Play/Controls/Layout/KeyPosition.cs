using System.Text.Json.Serialization;

namespace Veyra.Play.Controls;

/// <summary>
/// Edges of a button on a canvas that is 1080 pixels high. The game reads only Left and Top; Right and Bottom are stored for other programs
/// that read the layout.
/// </summary>
public readonly record struct KeyPosition(
    [property: JsonRequired] float Left, [property: JsonRequired] float Top,
    [property: JsonRequired] float Right, [property: JsonRequired] float Bottom);

using System.Text.Json.Serialization;

namespace Veyra.Play.Controls;

/// <summary>
/// A button's place on a canvas that is 1080 units high. Only Left and Top are used; Right and Bottom are stored for other programs.
/// </summary>
public readonly record struct KeyPosition(
    [property: JsonRequired] float Left, [property: JsonRequired] float Top,
    [property: JsonRequired] float Right, [property: JsonRequired] float Bottom);

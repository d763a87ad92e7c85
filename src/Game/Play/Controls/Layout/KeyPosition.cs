using System.Text.Json.Serialization;

namespace Veyra.Play.Controls;

/// On a canvas that is 1080 high. All but the first two are kept for whoever reads what is stored.
public readonly record struct KeyPosition(
    [property: JsonRequired] float Left, [property: JsonRequired] float Top,
    [property: JsonRequired] float Right, [property: JsonRequired] float Bottom);

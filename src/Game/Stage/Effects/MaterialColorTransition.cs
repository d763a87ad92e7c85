/*
 * Fades the base colour from one colour to another by handing both to MaterialTransition as
 * vectors of R, G, B and A.
 */
using System.Numerics;
using Engine.Drawing;

namespace Veyra.Stage.Effects;

public sealed class MaterialColorTransition(PropertyValues values, Color startColor, Color endColor, float duration)
    : MaterialTransition(values, Property.BaseColor, ToVector(startColor), ToVector(endColor), duration)
{
    static Vector4 ToVector(Color color) => new(color.R, color.G, color.B, color.A);
}

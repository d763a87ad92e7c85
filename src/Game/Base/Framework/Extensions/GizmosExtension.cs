using Engine.Drawing;

namespace Veyra.Base.Framework;

public static class GizmosExtension
{
    /// <summary>Draws an arrow for one frame, for debugging. The angle of its head is in degrees.</summary>
    public static void DrawArrow(Vector3 pos, Vector3 direction, float length, float arrowHeadLength = 0.25f, float arrowHeadAngle = 20)
    {
        var tip = pos + direction * length;
        DebugLines.Draw(pos, tip, Color32.Rgb(0xFFFFFF));
        var along = Angles.Looking(direction, Vector3.UnitY);
        foreach (var angle in new[] { 180 + arrowHeadAngle, 180 - arrowHeadAngle })
        {
            var back = Vector3.Transform(Vector3.UnitZ, along * Angles.ToRotation(new Vector3(0, angle, 0)));
            DebugLines.Draw(tip, tip + back * arrowHeadLength, Color32.Rgb(0xFFFFFF));
        }
    }
}

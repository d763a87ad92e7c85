/*
 * Draws the edges of a rotated box as debug lines.
 */
using Engine.Drawing;

namespace Veyra.World.Cameras;

public static class CameraDebugUtility
{
    /// <summary>Draws a box for one frame. <paramref name="extent"/> is its full size.</summary>
    public static void DrawOrientedBox(Vector3 center, Vector3 extent, System.Numerics.Quaternion orient, Color32 color)
    {
        // Each bit of corner picks a side on one axis. Lines run only from a clear bit to a set
        // one, so each of the 12 edges is drawn once.
        for (var corner = 0; corner < 8; corner++)
            for (var axis = 1; axis < 8; axis <<= 1)
                if ((corner & axis) == 0)
                    DebugLines.Draw(At(corner), At(corner | axis), color);

        Vector3 At(int corner) =>
            center + Vector3.Transform(extent * new Vector3((corner & 1) - 0.5f, (corner >> 1 & 1) - 0.5f, (corner >> 2) - 0.5f), orient);
    }
}

using Engine.Assets;

namespace Veyra.Stage.Audio;

/// <summary>Areas of the city with different background noise. Where zones overlap, the first one applies.</summary>
public sealed class ZoningData : DataAsset
{
    public List<ZoneInnerData> zones = [];

    public sealed class ZoneInnerData
    {
        readonly record struct Box(float Left, float Right, float Front, float Back);

        Box around;

        public string zoneName = "";

        public int zoneValue;

        /// <summary>Corners of the zone in their order along the outline. Their height is ignored.</summary>
        public Vector3[] zonePoints = [];

        public bool Contains(Vector3 place)
        {
            if (around == default)
                around = new Box(zonePoints.Min(static point => point.X), zonePoints.Max(static point => point.X),
                    zonePoints.Min(static point => point.Z), zonePoints.Max(static point => point.Z));
            if (place.X < around.Left || place.X > around.Right || place.Z < around.Front || place.Z > around.Back)
                return false;
            var isInside = false;
            for (var (i, j) = (0, zonePoints.Length - 1); i < zonePoints.Length; j = i++)
            {
                var (a, b) = (zonePoints[i], zonePoints[j]);
                if (a.Z > place.Z != b.Z > place.Z && place.X < (b.X - a.X) * (place.Z - a.Z) / (b.Z - a.Z) + a.X)
                    isInside = !isInside;
            }
            return isInside;
        }
    }
}

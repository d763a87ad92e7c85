using Veyra.Protocol;

namespace Veyra.Server.World;

/// Where everybody begins.
sealed class City(Universe universe) : Scene(universe, Here, SceneTypeEnumProto.City)
{
    internal const int Here = 1;

    /// Where new people arrive.
    internal static readonly Vector3 FirstPlace = new(-172.4f, 0.4f, -222);

    /// The next one stands further up the pavement, behind nobody's back as long as there are few: he would hide him from his own eyes.
    internal override Vector3 FindFirstPlace()
    {
        const int places = 20, stride = 4;
        // The street isn't quite parallel to z, and trees and benches stand at its kerb.
        var further = new Vector3(-0.0525f, 0, 1) * Apart;
        return Enumerable.Range(0, places).Select(i => FirstPlace + further * (i * stride % places + i * stride / places))
            .FirstOrDefault(IsFree, FirstPlace);
    }
}

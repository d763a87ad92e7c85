/*
 * Lets FrustumCulling register, test and draw boxes without knowing how the test works.
 */
using Engine.Drawing;

namespace Veyra.Stage.Streaming;

public interface IFrustumCulling
{
    void Initialize(Camera camera);

    void Dispose();

    void Culling();

    void Register(CullingData data);

    void UnRegister(CullingData data);

    void OnDrawGizmos();
}

/*
 * Tiles store these numbers, also as an entity's shadowTag, so their order must stay.
 */
namespace Veyra.Stage.Streaming;

public enum ShadowType
{
    CubeRender,
    SphereRender,
    MeshRender,
    BySelf,
    None,
}

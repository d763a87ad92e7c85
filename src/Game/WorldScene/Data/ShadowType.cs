/*
 * Lists the shadow ways; an unset value is CubeRender, not None.
 */
namespace Veyra.WorldScene;

public enum ShadowType
{
    CubeRender,
    SphereRender,
    MeshRender,
    BySelf,
    None,
}

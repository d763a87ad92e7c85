namespace Veyra.World.Streaming;

public enum ShadowType
{
    CubeRender,
    SphereRender,
    MeshRender,
    BySelf,
    None,
}

/*
 * Holds the loader that panels share, a ResourceManagerAdapter unless another is assigned.
 */
namespace RUI;

public static class ResourceManager
{
    public static IResourceManager Inst { get; set; } = new ResourceManagerAdapter();
}

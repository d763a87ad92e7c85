namespace CitySim.Core;

/// <summary>Gives access to the point from which culling distances are measured.</summary>
public static class CullPointExtensions
{
    extension(EntityWorld world)
    {
        /// <summary>The point from which culling distances are measured. Throws if the world has none.</summary>
        public Vector3 CullPoint
        {
            get => world.Read<LocalTransform>(world.EntityOf<CullPointTag>()).Position;
            set => world.Write<LocalTransform>(world.EntityOf<CullPointTag>()).Position = value;
        }
    }
}

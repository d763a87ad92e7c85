using Veyra.Stage.Audio;

namespace Veyra.World.Combat;

/// <summary>Kinds of targets. From Default on, they are the materials of <see cref="AudioMaterialType"/>, in the same order.</summary>
public enum TargetType
{
    Flesh, Vehicle, Ground, Default, Concrete, Ceramic, Grass, Sand, Dirt, Mud, Snow, Water, Metal, MetalWire, Glass, Wood, Plastic,
    PlasticBag, PaperBoard, Ice, Leaf, MetalHard, Gravel, Rubber, Fabric, FabricPadded,
}

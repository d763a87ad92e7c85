namespace Veyra.Stage.Audio;

/// What a surface sounds like under feet, tyres and bullets.
public enum AudioMaterialType
{
    Default = 1,
    Concrete,
    Ceramic,
    Grass,
    Sand,
    Dirt,
    Mud,
    Snow,
    Water,
    Metal,
    MetalWire,
    Glass,
    Wood,
    Plastic,
    PlasticBag,
    PaperBoard,
    Ice,
    Leaf,
    MetalHard,
    Gravel,
    Rubber,
    Fabric,
    FabricPadded,
}

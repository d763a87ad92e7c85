namespace Veyra.Stage.Audio;

/// <summary>Materials of surfaces, which determine the sound of steps, tyres and bullets.</summary>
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

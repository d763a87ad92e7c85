using Engine;
using Veyra.Gameplay.Config;

namespace Veyra.Gameplay.Lib;

/// Places on an object that flags can name.
public sealed class TransformInfo : Component
{
    public Dictionary<GameplayFlagItem, Transform> TransformDB { get; } = [];
}

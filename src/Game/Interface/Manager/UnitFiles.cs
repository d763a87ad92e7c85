using Engine;

namespace Veyra.Framework.UI;

/// What a panel or widget has besides its document.
readonly record struct UnitFiles(UIMotionSO[] Motions, Template[] Particles);

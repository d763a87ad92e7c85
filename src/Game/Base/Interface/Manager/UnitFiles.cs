namespace Veyra.Base.Interface;

/// What a panel or widget has besides its document.
readonly record struct UnitFiles(UIMotionSO[] Motions, Template[] Particles);

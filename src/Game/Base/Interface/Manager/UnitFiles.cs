namespace Veyra.Base.Interface;

/// <summary>The files of a panel or widget besides its document.</summary>
readonly record struct UnitFiles(UIMotionSO[] Motions, Template[] Particles);

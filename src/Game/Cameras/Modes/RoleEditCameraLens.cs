/*
 * Names the two shots between which RoleCreateCameraMode.SwitchCameraLens chooses.
 */
namespace Veyra.Gameplay.Modules.BigWorld;

public enum RoleEditCameraLens { OnHead, OnBody }

namespace Veyra.World.Cameras;

/// What the player does, as far as the camera cares.
public enum PlayerCameraStateEnums
{
    None, Normal, FireMode, Dead, Crouch, Aim, CrouchFire, CrouchAim, StandJumpLaunch, StandJumpLoop, MoveJumpLaunch, MoveJumpLoop,
    JumpFire, JumpAim, EnterSprint, DrivingCar, DrivingFire, Ads, HangUp, Sit,
}

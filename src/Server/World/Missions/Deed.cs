namespace Veyra.Server.World;

/// Something that has been done to what a mission has put up: by whom, to whom, and how.
readonly record struct Deed(DeedKind Kind, RunPlayer? By, SceneEntity What);

enum DeedKind
{
    Touched,
    Taken,
    Killed,
}

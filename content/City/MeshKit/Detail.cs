namespace City.MeshKit;

/// Levels of detail, the finest first.
enum Detail
{
    Near,
    Middle,
    Far,
    Last,
}

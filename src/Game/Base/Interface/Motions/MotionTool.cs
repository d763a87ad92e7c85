namespace Veyra.Base.Interface;

/// Moves all motions on, once a frame.
public sealed class MotionTool
{
    readonly Dictionary<int, MotionController> motionControllerDict = [];
    readonly HashSet<int> removeSet = [];

    public void RegisterController(int rootHash, MotionController controller)
    {
        motionControllerDict[rootHash] = controller;
        removeSet.Remove(rootHash);
    }

    /// It stands still at once and leaves at the end of the frame.
    public void UnregisterController(int rootHash) => removeSet.Add(rootHash);

    public void Update()
    {
        foreach (var (rootHash, controller) in motionControllerDict)
            if (!removeSet.Contains(rootHash))
                controller.Update();
    }

    public void LateUpdate()
    {
        foreach (var rootHash in removeSet)
            motionControllerDict.Remove(rootHash);
        removeSet.Clear();
    }

    public void Dispose() => motionControllerDict.Clear();
}

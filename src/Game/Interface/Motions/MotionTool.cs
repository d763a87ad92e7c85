namespace Veyra.Framework.UI;

/// Moves all motions on, once a frame.
public sealed class MotionTool
{
    readonly Dictionary<int, MotionController> _motionControllerDict = [];
    readonly HashSet<int> _removeSet = [];

    public void RegisterController(int rootHash, MotionController controller)
    {
        _motionControllerDict[rootHash] = controller;
        _removeSet.Remove(rootHash);
    }

    /// It stands still at once and leaves at the end of the frame.
    public void UnregisterController(int rootHash) => _removeSet.Add(rootHash);

    public void Update()
    {
        foreach (var (rootHash, controller) in _motionControllerDict)
            if (!_removeSet.Contains(rootHash))
                controller.Update();
    }

    public void LateUpdate()
    {
        foreach (var rootHash in _removeSet)
            _motionControllerDict.Remove(rootHash);
        _removeSet.Clear();
    }

    public void Dispose() => _motionControllerDict.Clear();
}

namespace Veyra.Base.Interface;

/// <summary>Updates all motions once per frame.</summary>
public sealed class MotionTool
{
    readonly Dictionary<int, MotionController> motionControllerDict = [];
    readonly HashSet<int> removeSet = [];

    public void RegisterController(int rootHash, MotionController controller)
    {
        motionControllerDict[rootHash] = controller;
        removeSet.Remove(rootHash);
    }

    /// <summary>Stops the motions at once and removes the controller at the end of the frame.</summary>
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

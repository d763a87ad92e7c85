namespace Core;

/// <summary>A sequence of steps that can be walked forward and back.</summary>
public sealed class LineFlow(int count, Action? onComplete)
{
    readonly (Action? OnEnter, Action<float>? OnUpdate, Action? OnExit)[] line = new (Action?, Action<float>?, Action?)[count];
    int index = -1;

    public LineFlow AddState(int index, Action? onEnter, Action<float>? onUpdate, Action? onExit)
    {
        if (index >= 0 && index < line.Length)
            line[index] = (onEnter, onUpdate, onExit);
        return this;
    }

    public void Start()
    {
        index = 0;
        line[0].OnEnter?.Invoke();
    }

    /// <summary>Goes to the next step. After the last one, the flow stops and is complete.</summary>
    public void Next()
    {
        if (index >= 0)
            line[index].OnExit?.Invoke();
        if (++index < line.Length)
        {
            line[index].OnEnter?.Invoke();
            return;
        }
        index = -1;
        onComplete?.Invoke();
    }

    /// <summary>Goes to the previous step. Before the first one, the flow stops without being complete.</summary>
    public void Back()
    {
        if (index < 0)
            return;
        line[index].OnExit?.Invoke();
        if (--index >= 0)
            line[index].OnEnter?.Invoke();
    }

    public void Update(float deltaTime)
    {
        if (index >= 0)
            line[index].OnUpdate?.Invoke(deltaTime);
    }
}

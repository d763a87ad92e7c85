namespace CitySim.Workshop;

/// What a field was like before each of the last steps.
public sealed class FieldHistory
{
    const int Steps = 50;

    readonly List<string> texts = [];
    int at = -1;

    /// After a change. What had been taken back is gone.
    public void Note(RoadField field)
    {
        var text = FieldText.Write(field);
        if (at >= 0 && texts[at] == text)
            return;
        texts.RemoveRange(at + 1, texts.Count - at - 1);
        texts.Add(text);
        if (texts.Count > Steps + 1)
            texts.RemoveAt(0);
        at = texts.Count - 1;
    }

    /// Null when there is no such step.
    public RoadField? Go(int steps) => at + steps >= 0 && at + steps < texts.Count ? FieldText.Read(texts[at += steps]) : null;
}

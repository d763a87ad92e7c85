namespace Content;

/// <summary>Counts the parts of long jobs. Thread-safe.</summary>
sealed class Progress
{
    int expected, finished;

    /// <summary>Share of finished parts in percent, or null if no job has announced any.</summary>
    public int? Percent => expected == 0 ? null : finished * 100 / expected;

    public void Expect(int parts) => Interlocked.Add(ref expected, parts);

    public void Finish() => Interlocked.Increment(ref finished);
}

namespace Veyra.Play.Activities;

public sealed class Scales : FSCHandler;

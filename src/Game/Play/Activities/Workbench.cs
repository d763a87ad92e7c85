namespace Veyra.Play.Activities;

public sealed class Workbench : FSCHandler;

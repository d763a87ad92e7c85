namespace Veyra.Play.Activities;

public sealed class CapsuleMachine : FSCHandler;

namespace Fernhallow;

/// <summary>The window from which one comes to the account.</summary>
public interface IAccountDoor
{
    Button accountButton { get; }
}

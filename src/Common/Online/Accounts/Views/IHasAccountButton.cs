namespace Fernhallow;

/// <summary>The window from which one comes to the account.</summary>
public interface IHasAccountButton
{
    Button accountButton { get; }
}

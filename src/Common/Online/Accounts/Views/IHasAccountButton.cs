namespace Fernhallow;

/// <summary>A window with a button that opens the account window.</summary>
public interface IHasAccountButton
{
    Button accountButton { get; }
}

namespace Fernhallow;

/// <summary>What a request about an account is told, and the text of its failure.</summary>
public sealed class AccountEventArgs(int value, string msg, string msgLabel, Credential? credential) : EventArgs
{
    public int value { get; } = value;

    /// <summary>For a new password: the address to which the letter goes.</summary>
    public string msg { get; } = msg;
    public string msgLabel = msgLabel;
    public Credential? credential { get; } = credential;
}

namespace Fernhallow;

/// <summary>Holds the ways to sign in, each of which also knows where its players' villages are kept.</summary>
public sealed class ZeltAuthenticationManager : RuziDudaredov.ZeltFirebase.Utils.Singleton<ZeltAuthenticationManager>
{
    public GoogleAuthenticationManager GoogleAuthenticationManager { get; } = new();
    public EmailAuthenticationManager EmailAuthenticationManager { get; } = new();
    public GraphQLAuthenticationManager GraphQLManager { get; } = new();
}

namespace Fernhallow.Economy;

/// <summary>Makes known what the economy offers by path.</summary>
public static class EconomySetup
{
    public static void Register() => Resources.Register(CurrencyData.FILE_NAME, static () => new CurrencyData { Name = CurrencyData.FILE_NAME });
}

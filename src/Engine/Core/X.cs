namespace Fernhallow.Engine; internal static class X;

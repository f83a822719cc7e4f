/*
 * Host and port of a server; MetagameServerHttpUrl omits ports below 1.
 */
namespace Duskroll.Server;

public readonly record struct NetworkAddress(string Host, int Port);
